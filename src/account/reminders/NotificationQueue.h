#pragma once
#include <map>

#include "ads/api/NotificationMessages.h"

struct NotificationSettings;

// Returns the notifications to schedule for the current state of the game. Outside a level there is at most one, for
// the end of a subscription's free trial.
std::vector<NotificationInfo> BuildNotificationQueue(const NotificationSettings& settings, DateTime now);

// Sorts the queue by priority and time. Returns the notifications that are within the limits, or exempt from them.
std::vector<NotificationInfo> WithinLimits(std::vector<NotificationInfo>& queue, const NotificationSettings& settings,
                                           const std::map<std::string, int>& seenCounts, DateTime now);

// Returns the next occurrence of the target time of day. Once the target hour has begun, that is tomorrow at the
// earliest. If `targetMinutes` is 0, skips an occurrence today or tomorrow that is less than `minimalHoursUntil` hours
// away.
DateTime GetTimeOfTargetTime(DateTime source, int targetHour, int targetMinutes, int minimalHoursUntil);
// Returns a random localisation id out of "prefix0", "prefix1" and so on. If there are none, logs a warning and returns
// an empty id.
LocID TrySelectRandomLocId(std::string_view prefix);
