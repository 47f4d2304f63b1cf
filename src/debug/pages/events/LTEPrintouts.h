#pragma once
#include <string>

struct CampaignSettings;
struct LTECalendarEntry;
struct LTESettings;
struct LocalLeaderboardProfileSettings;
struct LocalLeaderboardSettings;

void PrintLTERewardsToConsole(const LTESettings& event);
void PrintLTELeaderboardToConsole(const std::string& eventId, const LocalLeaderboardSettings* settings);
void PrintLTECalendarEntry(const LTECalendarEntry& entry);
void PrintLeaderboardProfile(const LocalLeaderboardProfileSettings& profile);

// Finds an event's campaign settings by file name. If there are none, logs this and returns null.
const CampaignSettings* FindCampaignSettingsForLTE(const std::string& eventId);
