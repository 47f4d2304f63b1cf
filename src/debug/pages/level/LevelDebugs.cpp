#include <algorithm>

#include "app/api/GameModeMessages.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/pages/PrintoutWords.h"
#include "level/api/LevelLayoutSet.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleSettings.h"
#include "minigames/jubbledrop/JubbleDropSettings.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/granting/ObstacleRewardSettings.h"

static void PrintLayout(const LevelLayout& layout, const ObstacleSettings& usual) {
    const auto either = [](float own, float otherwise) { return own != 0 ? own : otherwise; };
    PrintoutBuilder()
        .line("{} Settings", layout.Id())
        .rule(49)
        .row("Level Version", layout.LevelVersion)
        .row("Uses Fog", layout.UsesFog)
        .row("Starting Gold Bonus In Secs", layout.StartingBonusSecondsOfGold)
        .row("Standard Obstacle HP Multiplier", layout.StandardObstacleHealthMultiOverride)
        .row("Factory HP Multiplier", either(layout.FactoryHealthMultiOverride, usual.IncomeFactoryHealthMultiplier))
        .row("Checkpoint HP Multiplier", either(layout.CheckPointHealthMultiOverride, usual.CheckpointHealthMultiplier))
        .row("End Gate HP Multiplier", either(layout.EndGateHealthMultiOverride, usual.EndGateHealthMultiplier))
        .row("Treat Box HP Multiplier", usual.TreatBoxHealthMultiplier)
        .row("Obstacle Reward List", NameOr(layout.BasicObstacleRewardListSettings))
        .row("Jubble Chase Race Settings",
             layout.CoOpetitionRaceSettings.entry() ? layout.CoOpetitionRaceSettings.name() : "None")
        .row("MiniGame Layout", NameOr(layout.MiniGameSettings))
        .row("Replacement Level ID", layout.ReplacementLevelID.empty() ? "None" : layout.ReplacementLevelID)
        .row("Number of Obstacles", layout.Obstacles.size())
        .row("Number of Factories", layout.IncomeGenerators.size())
        .row("Number of Checkpoints inc. End Gate", layout.Gates.size())
        .row("Number of Magic Jubbles", layout.MetaObstacles.size())
        .print();
}

static void PrintDropBoards(const LevelLayoutSet& levels) {
    std::vector<const JubbleDropSettings*> boards;
    std::vector<const MinigameRewardProfile*> profiles;
    const auto isNew = [](auto& seen, const auto* one) {
        return one && !std::ranges::count(seen, one) && seen.emplace_back(one);
    };
    for (const Asset<LevelLayout>& layout : levels.levels) {
        const auto* board = dynamic_cast<const JubbleDropSettings*>(layout->MiniGameSettings.get());
        if (!isNew(boards, board)) continue;
        isNew(profiles, board->RewardProfile.get());
        PrintoutBuilder()
            .line("{} Settings", board->name())
            .rule(49)
            .row("Override Rewards", NameOr(board->OverrideRewards, "No Override Rewards set"))
            .row("Reward Profile", NameOr(board->RewardProfile, "No Reward Profile set"))
            .print();
    }
    for (const MinigameRewardProfile* profile : profiles) {
        PrintoutBuilder out;
        out.line("{} Rewards:", profile->name()).rule(49);
        for (const JDReward& each : profile->Rewards)
            out.row("Points Needed", each.PointsNeeded).row("Reward Granted", each.Reward.name()).rule(49);
        out.print();
    }
}

// Debug page that loads other levels of the campaign.
class LevelDebugs : public BaseDebugOptions {
public:
    LevelDebugs() {
        category("Level Options");
        field("LevelToLoad", _levelToLoad).range(0);
        button("LoadLevel", &LevelDebugs::LoadLevel);
        button("PrintCurrentCampaignLevelSettingsToConsole", [this] {
            for (const Asset<LevelLayout>& layout : _levels.levels)
                PrintLayout(*layout, _configService->NeedDynamicConfig<ObstacleSettings>());
        });
        button("LoadNextLevel", [this] {
            _levelToLoad = _campaignProgress->CurrentLevelIndex() + 2;
            LoadLevel();
        });
        button("ReloadLevel", [] { publish(LoadMiningGameEvent()); });

        category("MiniGame Options", 1);
        button("PrintAllMinigameSettingsToConsole", [this] { PrintDropBoards(_levels); });
    }

private:
    void LoadLevel() {
        const std::string id = _levels.GetLevelIdAtIndex(_levelToLoad - 1);
        if (id.empty()) return;
        _campaignProgress->StartNextLevelData(id);
        publish(LoadMiningGameEvent());
    }

    int _levelToLoad = 0;
    Inject<ConfigService> _configService;
    const LevelLayoutSet& _levels = _configService->GetDynamicConfigOrEmpty<LevelLayoutSet>();
};
DEBUG_PAGE(LevelDebugs, Level)
