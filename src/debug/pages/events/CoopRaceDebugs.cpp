#include "core/save/data/LevelState.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/console/PrintoutBuilder.h"
#include "events/cooprace/CoOpetitionRaceService.h"
#include "rewards/granting/Reward.h"
#include "rewards/kinds/RewardKind.h"

static void PrintCoopRaceSettings(const CoOpetitionRaceLevelSettings& race) {
    constexpr size_t width = 45;
    PrintoutBuilder text;
    text.line("Jubble Chase Race Settings").rule(width);
    text.row("Race Duration in Hours", race.RaceDurationInHours).row("Race Version", race.RaceVersion);
    text.rule(width).line("Leaderboard Rewards:");
    int number = 0;
    for (const Asset<Reward>& prize : race.LeaderboardRewards)
        text.rule(width).line("Position {} Reward: \n{}", ++number,
                              RewardKind::FormatAllRewardsForDebugLog(prize->RewardHolder));
    text.rule(width).line("Group Rewards:");
    number = 0;
    for (const CoOpetitionRaceGroupReward& goal : race.GroupRewards) {
        text.rule(width).line("Reward {}:\n{}", ++number,
                              RewardKind::FormatAllRewardsForDebugLog(goal.Reward->RewardHolder));
        text.row("Points Required", goal.PointsRequired);
    }
    text.rule(width).line("Available Balance Profiles:").rule(width);
    number = 0;
    for (const auto& profile : race.BalanceProfiles) text.line("Profile {}: {}", ++number, profile.name());
    text.print();
}

static void PrintCoopRoster(const CoOpetitionRaceBalanceProfile& profile, int profileIndex) {
    int number = 0;
    for (const CoOpetitionRacePlayer& player : profile.AllCoopPlayers) {
        PrintoutBuilder()
            .line("PLAYER-{} CoOpetitionRacePlayer ", number++)
            .line(" Profile Index: {} ", profileIndex)
            .line("Start values: ({}, {}) ", player.StartValue.x, player.StartValue.y)
            .line("End values: ({}, {}) ", player.EndValue.x, player.EndValue.y)
            .line("Exponential Growth: {} ", player.ExponentialGrowth)
            .line("linear Growth: {} ", player.LinearGrowthPercentage)
            .line("Variance: {} ", player.VariancePercentage)
            .print();
    }
}

// Debug page for the level's team race.
class CoopRaceDebugs : public BaseDebugOptions {
public:
    CoopRaceDebugs() {
        category("Jubble Chase Options");
        field("PlayerPoints", &CoopRaceDebugs::Points, &CoopRaceDebugs::SetPoints).range(0, 1'000'000);
        value("ActiveProfile",
              [this] { return _race->RaceBalanceProfile() ? _race->RaceBalanceProfile()->name() : ""; });
        WhileRunning("UpdateSimulation", [this] { _race->UpdateRaceSimulation(); });
        button("ClaimRewards", [this] { _race->ClaimRaceRewards(); });
        WhileRunning("PreviousProfileItem", [this] { StepProfile(-1); });
        WhileRunning("NextProfileItem", [this] { StepProfile(1); });
        WhileRunning("PrintCurrentRaceSettingsToConsole",
                     [this] { PrintCoopRaceSettings(*_race->RaceLevelSettings()); });
        WhileRunning("PrintActiveProfileValuesToConsole",
                     [this] { PrintCoopRoster(*_race->RaceBalanceProfile(), SavedRace()->RaceProfileIndex); });
    }

private:
    template <class F>
    void WhileRunning(std::string name, F action) {
        button(std::move(name), [this, action] {
            if (_race->EventRunning()) action();
        });
    }

    CoOpRaceSaveData* SavedRace() const { return _playerDataService->MainSection<CoOpRaceSaveData>().get(); }
    int Points() const { return SavedRace() ? SavedRace()->PlayerRacePoints : -1; }
    void SetPoints(int points) {
        if (!SavedRace()) return;
        SavedRace()->PlayerRacePoints = points;
        _race->UpdateRaceSimulation();
    }
    void StepProfile(int direction) {
        const int count = int(_race->RaceLevelSettings()->BalanceProfiles.size());
        _race->SetProfileIndex((SavedRace()->RaceProfileIndex + direction + count) % count);
        _race->DebugReLoadAllPlayers();
        _race->UpdateRaceSimulation();
    }

    Inject<CoOpetitionRaceService> _race;
};
DEBUG_PAGE(CoopRaceDebugs, MainCampaignLevel)
