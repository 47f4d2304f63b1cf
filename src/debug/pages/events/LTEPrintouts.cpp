#include "debug/pages/events/LTEPrintouts.h"

#include <algorithm>

#include "core/config/CampaignSettings.h"
#include "core/config/GlobalElementRegister.h"
#include "core/text/DateText.h"
#include "core/text/LetterCase.h"
#include "core/text/NumberText.h"
#include "debug/console/PrintoutBuilder.h"
#include "events/api/ILTEService.h"
#include "events/api/LTESettings.h"
#include "events/api/LeaderboardReward.h"
#include "events/lte/leaderboard/LocalLeaderboardSettings.h"
#include "rewards/kinds/RewardKind.h"

static constexpr size_t EventRule = 45;

void PrintLTERewardsToConsole(const LTESettings& event) {
    constexpr int flagsPerMessage = 20;
    const int total = int(event.AllRewardData.size());
    for (int first = 0; first < total; first += flagsPerMessage) {
        const int end = std::min(first + flagsPerMessage, total);
        PrintoutBuilder out;
        out.line("{} Rewards - Flag {} - {}:", event.LTEID, first + 1, end).rule(EventRule);
        out.row("Total Rewards", total).rule(EventRule);
        for (int i = first; i < end; ++i)
            out.line("Flag {}:", i + 1)
                .line("{}", RewardKind::FormatAllRewardsForDebugLog(event.AllRewardData[i]))
                .rule(EventRule);
        out.print();
    }
}

void PrintLTELeaderboardToConsole(const std::string& eventId, const LocalLeaderboardSettings* settings) {
    if (!settings) return logWarning("[{}] Leaderboard settings are null.", eventId);
    PrintoutBuilder out;
    out.line("{} Leaderboard Settings:", eventId).rule(EventRule).line("Available Profiles:");
    for (size_t i = 0; i < settings->LeaderboardProfiles.size(); ++i)
        out.line("Profile {}: {}", i + 1, settings->LeaderboardProfiles[i].name());
    out.rule(EventRule).line("Bracket Prizes:").rule(EventRule);
    for (const LeaderboardBracketPrize& prize : settings->BracketPrizes) {
        out.row("Bracket Position", prize.BracketType);
        out.line("{}", RewardKind::FormatAllRewardsForDebugLog(prize.RewardLeaderboard)).rule(EventRule);
    }
    out.print();
}

void PrintLTECalendarEntry(const LTECalendarEntry& entry) {
    const LTETimes& times = entry.Times;
    PrintoutBuilder out;
    out.row("Event ID", entry.LTEID);
    out.line("Early Entry Start Date: {} UTC", ToExactTimeString(times.RollingEntryBeginTime));
    out.line("Early Entry End Date: {} UTC", ToExactTimeString(times.RollingEntryEndTime));
    out.line("Start Date: {} UTC", ToExactTimeString(times.HardStart))
        .line("End Date: {} UTC", ToExactTimeString(times.HardEnd));
    for (const auto& [unit, seconds] :
         {std::pair{"Seconds", 1.f}, {"Mins", 60.f}, {"Hours", 3600.f}, {"Days", 86400.f}})
        out.line("Duration In {}: {}", std::string(unit),
                 ToPatternString(times.EventDurationInSeconds / seconds, "0.##"));
    out.print();
}

void PrintLeaderboardProfile(const LocalLeaderboardProfileSettings& profile) {
    PrintoutBuilder out;
    const auto row = [&](const std::string& label, auto value) { out.line("- {}: {} ", label, value); };
    for (const SimulatedLeaderboardEntrySettings& entry : profile.Brackets) {
        out.line("Current Profile Values for bracket {}: ", entry.Bracket);
        row("Start Value", entry.StartValue);
        row("End Value", entry.EndValue);
        row("Exponential Growth 1", entry.ExponentialGrowth);
        row("Exponential Growth 2", entry.ExponentialGrowth2);
        row("Weight", entry.Weight);
        row("Linear Growth %", entry.LinearGrowthPercentage);
        row("Variance %", entry.VariancePercentage);
        row("Progress Start", entry.ProgressStart);
        row("Progress End", entry.ProgressEnd);
        row("Blend Start", entry.BlendStart);
        row("Blend End", entry.BlendEnd);
        out.line("--- Bracket END --- \n");
    }
    out.print();
}

const CampaignSettings* FindCampaignSettingsForLTE(const std::string& eventId) {
    if (eventId.empty()) {
        logError("LTE ID is null or empty.");
        return nullptr;
    }
    const std::string wanted = format("Source_{}_CampaignSettings", eventId);
    bool isAnyThere = false;
    for (const std::string& address : ContentFiles::addresses("events/")) {
        if (!address.ends_with("_CampaignSettings")) continue;
        isAnyThere = true;
        if (EqualsIgnoringCase(nameIn(address), wanted)) return Asset<CampaignSettings>(address).get();
    }
    if (!isAnyThere)
        logWarning("No CampaignSettings found under _IdleTollmark/Config/Resources/GameData/LTECampaignData.");
    else
        logWarning("Could not find CampaignSettings for '{}'. Searched for name: {}", eventId, wanted);
    return nullptr;
}
