#pragma once
#include <map>

#include "ads/api/NotificationMessages.h"

struct NotificationSettings;

// What there is to remind the player of, as the game stands now. Building the queue changes nothing in the game.
// Outside a level only the end of a subscription's trial can be in it.
std::vector<NotificationInfo> BuildNotificationQueue(const NotificationSettings& settings, DateTime now);

// Sorts a queue and gives those that the limits let through. Each limit of time has one counter.
std::vector<NotificationInfo> WithinLimits(std::vector<NotificationInfo>& queue, const NotificationSettings& settings,
                                           const std::map<std::string, int>& seenCounts, DateTime now);

// For reminders at a time of day, and with one of the texts "prefix0", "prefix1" and so on.
DateTime GetTimeOfTargetTime(DateTime source, int targetHour, int targetMinutes, int minimalHoursUntil);
LocID TrySelectRandomLocId(std::string_view prefix);  // none, and a warning, when there is no such text
