#include "tutorial/lessons.h"

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "ads/api/AdsPanelIds.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/outfits/PetOutfitsService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/unlock_level.h"
#include "engine/base/error.h"
#include "events/battlepass/GoldenDareDiriSpawner.h"
#include "events/battlepass/pass_player.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/WorkerMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/gates/GateFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleInstance.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/CardMessages.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/refills/FreeChestFactory.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/pupil.h"
#include "tutorial/targets/LevelChoices.h"
#include "ui/TollmarkUIPanelService.h"

WorkerInstanceBase& addWorker(Driver& game, int levelIndex) {
    auto& workers = game.service<WorkerFactory>();
    const GridVector cell = *game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true);
    workers.CreateNewWorkerInstance(levelIndex, RewardBoxTypes::None, cell, -1, true);
    game.frame();
    return workers[workers.TotalActiveWorkers() - 1];
}

void putToWork(Driver& game, WorkerInstanceBase& worker, GridVector obstacle) {
    worker.SetModelPosition(obstacle - GridVector::forward);
    worker.SetPositionAndTarget(obstacle - GridVector::forward, obstacle, true);
    game.wait(0.2);
}

void putOneToWork(Driver& game) {
    WorkerInstanceBase& worker = addWorker(game);
    for (const ObstacleInstance* obstacle : game.service<ObstacleFactory>().RemainingObstaclesByList()) {
        if (!obstacle->HoldsTreatBox() && worker.IsClearPathToGridPosition(obstacle->IdPos() - GridVector::forward))
            return putToWork(game, worker, obstacle->IdPos());
    }
}

void breakObstacles(Driver& game, int count) {
    auto& obstacles = game.service<ObstacleFactory>();
    for (ObstacleInstance* obstacle : std::vector(obstacles.RemainingObstaclesByList())) {
        if (obstacle->IsBasic() && !obstacle->IsAStructure() && count-- > 0)
            obstacle->ForceApplyDamage(obstacle->MaxHealth);
    }
    game.wait(0.5);
}

void digUpTo(Driver& game, int row) {
    for (ObstacleInstance* obstacle : std::vector(game.service<ObstacleFactory>().RemainingObstaclesByList())) {
        if (obstacle->IdPos().z < row) obstacle->ForceApplyDamage(obstacle->MaxHealth);
    }
    game.wait(1);
}

void fillTheGrid(Driver& game) {
    for (int i = 0; i < 200; ++i) {
        const auto cell = game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true);
        if (!cell) return;
        game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::TimerBox, *cell, -1, true);
    }
}

void passGates(Driver& game, int row) {
    digUpTo(game, row);
    for (IncomeGeneratorInstance* building : BuildingsByRow(game.service<IncomeGeneratorFactory>())) {
        if (building->GeneratorState() == IncomeGeneratorStates::Available) building->Unlock(false);
    }
    for (const GridVector gate : game.service<GateFactory>().GetAllGatePositions()) {
        if (gate.z < row) publish(ActivationFromUiEvent{gate, ActivationObjectTypes::Checkpoint});
    }
    game.wait(3);
    game.backToLevel();
}

namespace {
using enum FTUESectionId;

IncomeGeneratorInstance& bakery(Driver& game) { return *BuildingsByRow(game.service<IncomeGeneratorFactory>())[1]; }
GridVector nextGate(Driver& game) { return game.service<GateFactory>().NextGate()->IdPos(); }
int skipsOf(Driver& game) { return game.service<InventoryService>().CountOf(ElementId(41010)); }

void openBakery(Driver& game) {
    digUpTo(game, bakery(game).IdPos().z + 1);
    publish(UIShowFactoryActivatePopupEvent{bakery(game).IdPos()});
    game.tap(TollmarkPanelIds::POPUP_FACTORY_ACTIVATE, "Activate");
    game.wait(0.5);
    game.backToLevel();
}

void standBeforeTheLastGate(Driver& game) {
    const GridVector last = game.service<GateFactory>().FinalGate()->IdPos();
    passGates(game, last.z);
    putToWork(game, addWorker(game), last + GridVector{2, 0});
}

const PetOutfitInstance& outfitOfACard(Driver& game) {
    for (const PetOutfitInstance& outfit : game.service<PetOutfitsService>().AllOutfits()) {
        if (outfit.Data.CardRequiredToUnlock) return outfit;
    }
    throw Error("No card unlocks an outfit");
}
std::string outfitCard(Driver& game) { return outfitOfACard(game).Data.CardRequiredToUnlock.name(); }
void findOutfitCard(Driver& game) { publish(GrantCardsEvent{.AllCardsToGrant = {{outfitCard(game), 500}}}); }
void showOutfitCard(Driver& game) { publish(UIShowCardInfoPopupEvent{.CardID = outfitCard(game)}); }

void digToFirst(Driver& game, ObstacleRewardTypes reward) {
    const auto& obstacles = game.service<ObstacleFactory>().RemainingObstaclesByList();
    const auto pays = [&](const ObstacleInstance* each) {
        return each->ObstacleLevelData.ObstacleRewardType == reward;
    };
    ObstacleInstance& found = **std::ranges::find_if(obstacles, pays);
    found.ForceApplyDamage(found.MaxHealth);
    game.wait(1);
}

void digToABell(Driver& game) {
    const int row = game.service<MetaObstacleFactory>().MetaObstacles()[0].IdPos().z;
    for (ObstacleInstance* obstacle : std::vector(game.service<ObstacleFactory>().RemainingObstaclesByList())) {
        const bool isBell = obstacle->ObstacleLevelData.ObstacleRewardType == ObstacleRewardTypes::MetaObstacle;
        if (!isBell && obstacle->IdPos().z <= row) obstacle->ForceApplyDamage(obstacle->MaxHealth);
    }
    game.wait(1);
}

void callThePet(Driver& game) {
    bringPet(game);
    game.wait(3);
    game.backToLevel();
}

void greetAndDig(Driver& game, int count) {
    enterEvent(game);
    game.backToLevel();
    breakObstacles(game, count);
}

void earnOutfit(Driver& game) {
    findOutfitCard(game);
    game.grant(CurrencyTypes::Elixir, 1e6);
    for (int i = 0; i < 10 && !outfitOfACard(game).IsUnlocked(); ++i) publish(UpgradeCardEvent{outfitCard(game)});
    game.backToLevel();
}
}  // namespace

const std::vector<Lesson>& allLessons() {
    using namespace TollmarkPanelIds;
    static const std::vector<Lesson> all{
        {.section = OnNewGameStart,
         .level = 1,
         .isLearnt =
             [](Driver& game) {
                 const auto& workers = game.service<WorkerFactory>();
                 return workers.TotalActiveWorkers() == 1 && workers[0].LevelIndex() == 1;
             }},
        {.section = OnObstacleDestroyedFirstTime,
         .level = 1,
         .prepare = [](Driver& game) { breakObstacles(game, 1); },
         .isLearnt = [](Driver& game) { return game.service<WorkerFactory>().GetWorkforce().size() == 1; }},
        {.section = UpgradeBaseBuilding,
         .level = 1,
         .prepare = [](Driver& game) { breakObstacles(game, 2); },
         .isLearnt =
             [](Driver& game) { return game.service<IncomeGeneratorFactory>().StarterBuilding()->LevelIndex() > 0; }},
        {.section = ActivateFirstFactory,
         .level = 1,
         .prepare = [](Driver& game) { digUpTo(game, bakery(game).IdPos().z + 1); },
         .isLearnt = [](Driver& game) { return bakery(game).IsGeneratingIncome() && !bakery(game).ManuelGenerated(); }},
        {.section = AutomateFirstFactory,
         .level = 1,
         .prepare =
             [](Driver& game) {
                 // This card cannot be upgraded yet, so the lesson must choose another one.
                 publish(GrantCardsEvent{.AllCardsToGrant = {{"GummyCard", 1}}});
                 openBakery(game);
             },
         .isLearnt =
             [](Driver& game) {
                 return bakery(game).GeneratorState() == IncomeGeneratorStates::Automated &&
                        game.text(POPUP_CARD_INFO, "Title") == "Fudge" && game.canTap(POPUP_CARD_INFO, "Next/Buy");
             },
         .unlocks = SystemUnlockingTypes::CardsScreen},
        {.section = EndGateReadyToActivate,
         .level = 1,
         .prepare = standBeforeTheLastGate,
         .provoke = [](Driver& game) { digUpTo(game, 1000); }},
        {.section = FirstMiniGame,
         .level = 1,
         .provoke =
             [](Driver& game) {
                 publish(UIShowEndLevelActivatePopupEvent{game.service<GateFactory>().FinalGate()->IdPos(), true});
             },
         .isLearnt = [](Driver& game) { return game.shows(POPUP_LTE_INFO); }},
        {.section = StoreTutorial,
         .level = levelWith(SystemUnlockingTypes::Store),
         .prepare =
             [](Driver& game) {
                 passGates(game, nextGate(game).z + 1);
                 game.service<FreeChestFactory>().ClaimFreeChestReward({});
                 game.backToLevel();
             },
         .isLearnt = [](Driver& game) { return game.shows(POPUP_MULTIREWARDS); }},
        {.section = TimeSkipConsumableTutorial,
         .level = 20,
         .prepare = putOneToWork,
         .isLearnt = [](Driver& game) { return game.shows(POPUP_INVENTORY_USE) && skipsOf(game) >= 2; }},
        {.section = ClearObstacleNow,
         .level = 20,
         .prepare =
             [](Driver& game) {
                 breakObstacles(game, 8);
                 putOneToWork(game);
             },
         .isLearnt = [](Driver& game) { return skipsOf(game) >= 1 && game.shows(POPUP_INVENTORY_USE); }},
        {.section = TimeSkipTutorial,
         .level = 5,
         .prepare =
             [](Driver& game) {
                 digUpTo(game, nextGate(game).z);
                 putToWork(game, addWorker(game), nextGate(game) + GridVector{2, 0});
             }},
        {.section = LuckyWheel,
         .level = levelWith(SystemUnlockingTypes::RewardWheel),
         .isLearnt = [](Driver& game) { return game.service<WorkerFactory>().GetWorkforce().size() == 1; }},
        {.section = DareDirisTutorial,
         .level = levelWith(SystemUnlockingTypes::Consumables),
         .prepare =
             [](Driver& game) {
                 breakObstacles(game, 2);
                 putOneToWork(game);
             },
         .isLearnt = [](Driver& game) { return game.service<DareDirisFactory>().TotalActiveBombs() == 0; },
         .unlocks = SystemUnlockingTypes::DareDiris},
        {.section = Derizurodorus,
         .level = levelWith(SystemUnlockingTypes::Derizurodorus),
         .isLearnt =
             [](Driver& game) {
                 const auto& blossoms = game.service<DerizurodoruService>();
                 return blossoms.Count() == 1 && blossoms.TryGetRemainingTime(blossoms[0])->TotalMinutes() > 19;
             }},
        {.section = Derizurodoru_Moment,
         .level = 12,
         .provoke =
             [](Driver& game) {
                 game.service<DerizurodoruService>().TrySpawnBlossom({{1, 3}, TimeSpan::FromMinutes(20), {}});
             }},
        {.section = OnPetOutfitUnlocked,
         .level = levelWith(SystemUnlockingTypes::PetOutfits),
         .isLearnt = [](Driver& game) { return game.shows(POPUP_PET_OUTFITS); }},
        {.section = OnFirstPetOutfitEarned,
         .level = 20,
         .prepare = earnOutfit,
         .isLearnt = [](Driver& game) { return game.shows(POPUP_PET_OUTFITS); }},
        {.section = FirstOpenedDizurCard, .level = 20, .provoke = showOutfitCard},
        {.section = SecondOpenedDizurCard, .level = 20, .prepare = findOutfitCard, .provoke = showOutfitCard},
        {.section = IncomeBoostTutorial,
         .level = levelWith(SystemUnlockingTypes::AdWatch_IncomeBoost),
         .prepare = [](Driver& game) { breakObstacles(game, 2); },
         .isLearnt = [](Driver& game) { return game.shows(POPUP_ADWATCH_INCOMEBOOST); }},
        {.section = UnlockVizeDozid,
         .level = levelWith(SystemUnlockingTypes::VizeDozid),
         .isLearnt = [](Driver& game) { return game.sees(POPUP_VIZEDOZID, "Free"); }},
        {.section = MagicChestObstacle,
         .level = levelWith(SystemUnlockingTypes::MetaWumbles),
         .prepare = [](Driver& game) { digToFirst(game, ObstacleRewardTypes::ChestMagicSmall); },
         .isLearnt = [](Driver& game) { return game.text(POPUP_SHOP_CHEST_PURCHASE, "Buy") == "Free"; },
         .unlocks = SystemUnlockingTypes::MagicStoreChest},
        {.section = MagicObstacle,
         .level = 5,
         .prepare = digToABell,
         .isLearnt =
             [](Driver& game) {
                 game.backToLevel();
                 return std::ranges::any_of(game.service<MetaObstacleFactory>().MetaObstacles(),
                                            &MetaObstacleInstance::IsRemoved);
             }},
        {.section = UnlockedLTE,
         .level = levelWith(SystemUnlockingTypes::LTE),
         .prepare = [](Driver& game) { breakObstacles(game, 2); },
         .isLearnt = [](Driver& game) { return game.service<TollmarkUIPanelService>().GetHudActivePanel() == LTE; }},
        {.section = LTE_CottonCanopy_FirstTimeEntry, .level = 6, .prepare = enterEvent},
        {.section = LTE_SugarfrostTundra_FirstTimeEntry,
         .level = 6,
         .prepare = enterEvent,
         .date = sorbetOpens + TimeSpan::FromHours(50)},
        {.section = LTE_SweetScareFair_FirstTimeEntry,
         .level = 6,
         .prepare = enterEvent,
         .date = liquoriceOpens + TimeSpan::FromHours(50)},
        {.section = LTE_Exit,
         .level = 6,
         .prepare = [](Driver& game) { greetAndDig(game, 3); },
         .isLearnt = [](Driver& game) { return game.shows(POPUP_LTE_INFO); }},
        {.section = OnBattlePassFirstTime,
         .level = levelWith(SystemUnlockingTypes::BattlePass),
         .prepare = [](Driver& game) { breakObstacles(game, 14); },
         .isLearnt = [](Driver& game) { return passOf(game).RewardStatus().IsRewardClaimed(0, false); },
         .save = meetsThePass},
        {.section = OnBattlePassGoldenDarediri,
         .level = 6,
         .prepare =
             [](Driver& game) {
                 addWorker(game);
                 game.service<GoldenDareDiriSpawner>().GainDareDiriReduction(60);
             },
         .isLearnt =
             [](Driver& game) {
                 return game.service<GoldenDareDiriSpawner>().DareDiriProgress() < 1 &&
                        game.service<DareDirisFactory>().TotalActiveBombs() == 0;
             }},
        {.section = OnBattlePassLTE, .level = 6, .prepare = [](Driver& game) { greetAndDig(game, 8); }},
        {.section = OnPetWumbleInto,
         .level = levelWith(SystemUnlockingTypes::JubbleBoneRace),
         .prepare = [](Driver& game) { breakObstacles(game, 2); },
         .isLearnt = [](Driver& game) { return boneRaceOf(game).PetActive() && game.shows(POPUP_LTE_INFO); }},
        {.section = OnFirstPetWumbleActivation,
         .level = 3,
         .prepare = callThePet,
         .isLearnt =
             [](Driver& game) {
                 return game.service<PetWumbleFactory>().MainPetWumbleInstance()->TargetPos().has_value();
             }},
        {.section = OnPetWumbleFirstStationClear,
         .level = 3,
         .prepare =
             [](Driver& game) {
                 callThePet(game);
                 passGates(game, nextGate(game).z + 1);
             }},
        {.section = AllQuarriesDone,
         .level = lastQuarry,
         .prepare =
             [](Driver& game) {
                 openAllCheckpoints(game);
                 digToNextGate(game);
             },
         .isLearnt = [](Driver& game) { return game.service<TollmarkUIPanelService>().GetHudActivePanel() == LTE; }},
        {.section = UnlockCoopRace, .level = 9, .isLearnt = [](Driver& game) { return game.shows(POPUP_LTE_INFO); }},
    };
    return all;
}

const Lesson& lessonOf(FTUESectionId section) { return *std::ranges::find(allLessons(), section, &Lesson::section); }

Player Lesson::player() const { return {.level = level, .date = date, .save = save}; }

void Lesson::begin(Driver& game) const {
    if (prepare) prepare(game);
    beginTutorial(game, {section});
    game.frame();
    if (provoke) provoke(game);
    game.waitUntil("the section", [&] { return tutorialOf(game).ActiveFTUE() == section; }, 7);
}
