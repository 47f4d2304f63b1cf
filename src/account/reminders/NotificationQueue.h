#pragma once
#include <map>

#include "ads/api/NotificationMessages.h"

struct NotificationSettings;

// Returns the reminders for the present state of the game. Outside a level there is at most one, for the end of a
// subscription's trial.
std::vector<NotificationInfo> BuildNotificationQueue(const NotificationSettings& settings, DateTime now);

// Sorts the queue, and returns the reminders that the settings' limits let through.
std::vector<NotificationInfo> WithinLimits(std::vector<NotificationInfo>& queue, const NotificationSettings& settings,
                                           const std::map<std::string, int>& seenCounts, DateTime now);

// Returns the next moment at the target time of day, but none in the hour in which `source` lies. With 0 for
// `targetMinutes`, moments that are less than `minimalHoursUntil` hours away are skipped too.
DateTime GetTimeOfTargetTime(DateTime source, int targetHour, int targetMinutes, int minimalHoursUntil);
// Returns one of the texts "prefix0", "prefix1" and so on; none, with a warning, when there is no such text.
LocID TrySelectRandomLocId(std::string_view prefix);
