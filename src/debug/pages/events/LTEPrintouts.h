#pragma once
#include <string>

struct CampaignSettings;
struct LTECalendarEntry;
struct LTESettings;
struct LocalLeaderboardProfileSettings;
struct LocalLeaderboardSettings;

// What the events' page writes into the log.

void PrintLTERewardsToConsole(const LTESettings& event);
void PrintLTELeaderboardToConsole(const std::string& eventId, const LocalLeaderboardSettings* settings);
void PrintLTECalendarEntry(const LTECalendarEntry& entry);
void PrintLeaderboardProfile(const LocalLeaderboardProfileSettings& profile);

const CampaignSettings* FindCampaignSettingsForLTE(const std::string& eventId);  // by its file's name; logs a miss
