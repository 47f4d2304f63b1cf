#pragma once
#include <string>

struct CampaignSettings;
struct LTECalendarEntry;
struct LTESettings;
struct LocalLeaderboardProfileSettings;
struct LocalLeaderboardSettings;

// These functions write details about events into the log.

void PrintLTERewardsToConsole(const LTESettings& event);
void PrintLTELeaderboardToConsole(const std::string& eventId, const LocalLeaderboardSettings* settings);
void PrintLTECalendarEntry(const LTECalendarEntry& entry);
void PrintLeaderboardProfile(const LocalLeaderboardProfileSettings& profile);

// Finds the settings by their file's name. If there are none, returns null and writes into the log.
const CampaignSettings* FindCampaignSettingsForLTE(const std::string& eventId);
