#include "core/save/CampaignProgress.h"
#include "core/util/EnumValues.h"
#include "debug/pages/PrintoutWords.h"
#include "debug/pages/level/BaseLevelDebugOptions.h"
#include "level/api/LevelLayoutSet.h"
#include "level/gates/CheckPointStatService.h"
#include "level/gates/CheckPointStatSettings.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleSettings.h"
#include "rewards/granting/ObstacleRewardSettings.h"

static std::string WhatItPays(const BasicObstacleReward& reward) {
    switch (reward.RewardType) {
        case RewardTypes::CurrencyInSeconds: return "Gold";
        case RewardTypes::DirectCurrency: return DebugText(reward.Value);
        case RewardTypes::CurrencyRewardWithStageScaling: return enumName(reward.CurrencyRewardType);
        case RewardTypes::Chest: return enumName(reward.ChestRewardType);
        default: return enumName(reward.RewardType);
    }
}

static void PrintObstacleHealth(const ObstacleSettings& settings) {
    PrintoutBuilder()
        .line("Obstacle Multiplier values:")
        .line("Factory HP Multiplier {}", settings.IncomeFactoryHealthMultiplier)
        .line("Checkpoint HP Multiplier {}", settings.CheckpointHealthMultiplier)
        .line("EndGate HP Multiplier {}", settings.EndGateHealthMultiplier)
        .line("TreatBox HP Multiplier {}", settings.TreatBoxHealthMultiplier)
        .print();
    for (const int first : {1, 51}) {
        PrintoutBuilder out;
        out.line("Obstacle Health - Levels {} - {}:", first, first + 49);
        for (int level = first; level < first + 50; ++level)
            out.line("Obstacle Level {} HP value is {}", level, settings.GetObstacleHealthForLevel(level - 1));
        out.print();
    }
}

// Debug page that removes obstacles and gates, and prints the rewards and health of obstacles.
class ObstacleDebugs : public BaseLevelDebugOptions {
public:
    ObstacleDebugs() {
        category("Obstacle Options");
        field("OnlyClearToNextGate", _onlyClearToNextGate);
        button("ClearAllObstacles", [this] {
            for (const ObstacleKinds kind : enumValues<ObstacleKinds>()) Clear(kind);
        });
        button("ClearAllGridObstacles", [this] { Clear(ObstacleKinds::Obstacle); });
        button("ClearAllFactories", [this] { Clear(ObstacleKinds::IncomeGenerator); });
        button("PrintAllObstacleRewardList", &ObstacleDebugs::PrintRewardList);
        button("ClearAllGates", [this] { Clear(ObstacleKinds::Gate); });
        button("ClearEndGate", [this] { _obstacles->ClearLastGate(); });
        button("PrintObstacleHPToConsole", [this] { PrintObstacleHealth(_obstacles->Settings()); });
    }

private:
    void Clear(ObstacleKinds kind) { run(_obstacles->ClearAllObstacles(kind, _onlyClearToNextGate)); }
    void PrintRewardList() const {
        const LevelLayout* layout = Settings<LevelLayoutSet>().GetLevel(_campaignProgress->CurrentMainLevelId());
        if (!layout || !layout->BasicObstacleRewardListSettings) return;
        PrintoutBuilder out;
        out.line("OBSTACLE REWARD LIST INFO: ");
        for (const BasicObstacleReward& reward : layout->BasicObstacleRewardListSettings->BasicRewardList)
            out.line("{} | {}", WhatItPays(reward), reward.Scale);
        out.print();
    }

    bool _onlyClearToNextGate = false;
    Inject<ObstacleFactory> _obstacles;
};
DEBUG_PAGE(ObstacleDebugs, Level)

// Debug page for the boosts that checkpoints grant.
class CheckpointDebugs : public BaseLevelDebugOptions {
public:
    CheckpointDebugs() {
        category("Checkpoint Options");
        value("SelectedBooster", [this]() -> std::string {
            if (_stats.empty()) return "Found no Boosts";
            return format("{} / {} {}", _boosts.Index() + 1, _stats.size(), _boosts.SelectedName());
        });
        button("NextBooster", [this] { _boosts.Step(1); });
        button("PreviousBooster", [this] { _boosts.Step(-1); });
        value("BaseBoostValue", [this]() -> std::string {
            const auto stat = _boosts.Selected();
            return !stat ? "None" : stat->Value == 0 ? "No Value Set" : DebugText(stat->Value);
        });
        value("CurrentBoostValue", [this] {
            const auto stat = _boosts.Selected();
            return stat ? _statService->GetAllCheckPointValues(stat->StatType) : 0;
        });
    }

private:
    const std::vector<CheckPointStatData>& _stats =
        _configService->GetDynamicConfigOrEmpty<CheckPointStatSettings>().AllCheckPointStats;
    ListCursor<CheckPointStatData> _boosts{[this] { return _stats; },
                                           [](const auto& stat) { return enumName(stat.StatType); }};
    Inject<CheckPointStatService> _statService;
};
DEBUG_PAGE(CheckpointDebugs, Level)
