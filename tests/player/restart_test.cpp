#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "ads/boosts/IncomeBoostsService.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/wumble_player.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SpawnerData.h"
#include "events/race_player.h"
#include "level/api/BoxMessages.h"
#include "level/api/PickupMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/grid/LevelGridState.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "player/saved_values.h"
#include "player/veteran.h"
#include "rewards/api/GrantMessages.h"

namespace {
// Opens the next gate, then upgrades and automates one building.
void playOn(Driver& game) {
    openNextGate(game);
    game.backToLevel();
    game.wait(2);
    const auto& buildings = game.service<IncomeGeneratorFactory>();
    for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) {
        IncomeGeneratorInstance& building = buildings[i];
        if (building.IsStarterBuilding || !building.IsActivated()) continue;
        game.grant(CurrencyTypes::Gold, building.Upgrader.GetCostForUpgrades(3));
        building.Upgrader.TryPurchaseUpgrade(3, {});
        building.Automate(true);
        break;
    }
}

// Fills the level with all kinds of objects, such as boxes, bombs, pickups and a blossom.
void fillLevel(Driver& game) {
    const auto cell = [&] { return *game.service<LevelGridState>().TryGetAvailableSpawnLocation({}, true); };
    auto& workers = game.service<WorkerFactory>();
    workers.CurrentWorkforceData()->TotalWorkersSpawned = 60;
    workers.CreateNewWorkerInstance(4, RewardBoxTypes::TimerBox, cell(), -1, false);
    workers.CreateNewWorkerInstance(6, RewardBoxTypes::None, cell(), -1, false);
    workers.CurrentWorkforceData()->StoredWorkerDataList.push_back({5});
    publish(SpawnBoxEvent{.Pos = cell(), .RewardType = RewardTypes::Bonus, .RewardBoxType = RewardBoxTypes::BonusBox});
    auto& bombs = game.service<DareDirisFactory>();
    bombs.CreateDareDiriInstance(3, RewardBoxTypes::NormalBox, cell(), DareDiriVariationTypes::BattlePass);
    bombs.CreateDareDiriInstance(2, RewardBoxTypes::None, cell(), DareDiriVariationTypes::BattlePass);
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gem, 7, cell()});
    publish(SpawnLevelChestEvent{ChestTypes::Golden, cell(), 3});
    publish(SpawnLevelTreatBoxEvent{ObstacleRewardTypes::TreatBoxB, cell()});
    const std::vector<ObstacleInstance*> obstacles = game.service<ObstacleFactory>().RemainingObstaclesByList();
    const auto plain = std::ranges::find_if(obstacles, &ObstacleInstance::IsBasic);
    (*plain)->ForceApplyDamage((*plain)->MaxHealth / 2);
    EXPECT_TRUE(game.service<DerizurodoruService>().TrySpawnBlossom({(*plain)->IdPos(), TimeSpan::FromHours(1), {}}));
    publish(GrantMetaWumbleEvent{"", {{wumbles::Tuppet, 3}}});
    publish(GrantTreatBoxEvent{.StatType = ObstacleRewardTypes::TreatBoxC, .AdWatched = true});
    // Progress towards the chest of the golden shovel card.
    game.account().MainCampaignData->TotalDestroyedBaseObstacles = 9;
    SpawnerData& launcher = *game.account().MainCampaignData->CurrentLevelState->SpawnerData;
    launcher.LimitedSpawnedQuantity["BonusWorker"] = 2;
    launcher.FreeTimedSpawnerData.LastTimeSpawnedTicks = game.now().Ticks();
    launcher.TotalGemBoxBoughtPerCheckpoint = 1;
}
}  // namespace

// A restart must not change what the player has. A failure names the changed value by its path in the save.
TEST(ARestart, FindsAllAsItWas) {
    Player player = veteran(25);
    player.hadPeace = false;
    Driver game(player);
    game.backToLevel();
    beginBoneCycle(game);
    playOn(game);
    game.service<IncomeBoostsService>().AddBoost();
    fillLevel(game);
    game.wait(3);
    game.backToLevel();
    const SavedValues before = savedValues(game);
    game.restart();
    const SavedValues after = savedValues(game);
    for (const auto& [way, value] : before) {
        const auto found = after.find(way);
        EXPECT_EQ(found == after.end() ? "nothing" : found->second, value) << way;
    }
    EXPECT_EQ(after.size(), before.size());
}
