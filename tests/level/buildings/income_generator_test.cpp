#include <map>

#include "ads/without_ads.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/save/data/PickupData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "core/save/handed_sections.h"
#include "core/time/TimeMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/Random.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/collider.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "level/api/ActivationMessages.h"
#include "level/buildings/IncomeGeneratorController.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/buildings/IncomeResourceVisuals.h"
#include "level/gates/CheckPointStatService.h"
#include "level/layout/LevelLayoutSettings.h"
#include "level/layout/LevelObjectFactory.h"
#include "level/level_game.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "rewards/cards/TreatBoxService.h"
#include "support/content_folder.h"

namespace {

// A level with its starter building and one generator under an obstacle at (2, 3).
struct GeneratorsGame : ServicesGame {
    // If `seen` is true, the generator has a model, and uses the game's real settings.
    explicit GeneratorsGame(const TemporaryFolder& data, bool seen = false)
        : ServicesGame(data), seen(seen), building(seen ? "settings/level/generators/Fudge" : "Cake") {
        if (!seen) {
            content = std::make_unique<ContentFolder>(std::initializer_list<std::pair<std::string, std::string>>{
                {"Cart.json", R"({"type": "IncomeGeneratorSettings", "SecondsPerIncomeCycle": 2,
                    "MilestoneReward": {"MilestoneBase": 5, "MilestoneLinearIncrease": 3}})"},
                {"Cake.json", R"({"type": "IncomeGeneratorSettings", "SecondsPerIncomeCycle": 10})"}});
        } else {
            scope.get<ConfigService>().AddGlobalScriptables(
                {Asset<LevelLayoutSettings>("settings/level/LevelLayoutSettings"),
                 Asset<IncomeResourceVisuals>("settings/level/IncomeResourceVisuals")});
        }
        settings.startingGeneratorSettings =
            Asset<IncomeGeneratorSettings>(seen ? "settings/level/generators/Wagon" : "Cart");
        // The empty entry stands for a deleted file.
        settings.allGeneratorSettings = {{}, Asset<IncomeGeneratorSettings>(building)};
        scope.get<ConfigService>().AddDynamicScriptables({settings}, ConfigService::DEFAULT_ID);
        systems->UnlockedSystems = {SystemUnlockingTypes::BuildingIncome};
        loadSave();
        time().StartTickOnUpdate();
    }
    // Starts the level, and counts gold from zero. A second call simulates a restart of the game.
    void start() {
        level.reset();
        level = std::make_unique<Scope>("Level", &scope);
        level->service<CheckPointStatService>();
        level->service<LevelObjectFactory>();
        level->service<NoIncomeBoosts, IIncomeBoostsService>();
        level->service<SystemUnlockingService>();
        level->service<TreatBoxService>();
        level->service<TestCards, ICardInfo>();
        level->eager<IncomeGeneratorFactory, IIncomeGeneratorInfoProvider, IIncomeGeneratorUnlockInfoProvider>();
        level->eager<IncomeGeneratorController, Many<IDecisionPointTimeProvider>>();
        level->eager<Purse>();
        level->build();
        factory = &level->get<IncomeGeneratorFactory>();
        SceneObject* object = seen ? &spawn("levels/objects/Building", *level) : nullptr;
        factory->InitStartingBuilding();
        IncomeGeneratorGridObject record;
        record.IdPos = {2, 3};
        record.IncomeGeneratorSettingsAddress = seen ? "Fudge" : "Cake";
        generator = factory->CreateInstance(record, object, "levels/looks/Bakery");
        HandedSections sections;
        sections.add(save);
        sections.add(obstacles);
        sections.add(Record<AllTreatBoxSaveData>());
        sections.add(systems);
        sections.handOut();
        publish(SaveDataLoadedEvent());
    }
    struct Purse : LivingObject {
        Purse() {
            on([this](const GrantCurrencyEvent& grant) { gold[grant.CollectionMethod] += grant.Amount; });
        }
        std::map<CollectionMethodTypes, double> gold;
    };
    SceneObject& part(const char* path) { return *generator->Model()->VisualModel()->object().child(path); }
    double gold(CollectionMethodTypes method) { return level->get<Purse>().gold[method]; }

    const bool seen;
    const char* const building;
    std::unique_ptr<ContentFolder> content;
    AllIncomeGeneratorSettings settings;
    Saved<AllIncomeGeneratorData> save{new AllIncomeGeneratorData};
    Saved<ObstacleSetData> obstacles{new ObstacleSetData};
    Saved<SystemUnlockSaveData> systems{new SystemUnlockSaveData};
    std::unique_ptr<Scope> level;
    IncomeGeneratorFactory* factory = nullptr;
    IncomeGeneratorInstance* generator = nullptr;
};

}  // namespace

TEST(IncomeGenerators, BecomeAvailableWithTheEndOfTheirObstacle) {
    struct Case {
        const char* name;
        bool brokenBefore, breaksNow;
        IncomeGeneratorStates state;
    };
    const Case cases[] = {
        {"covered", false, false, IncomeGeneratorStates::Locked},
        {"uncovered now", false, true, IncomeGeneratorStates::Available},
        {"uncovered when the game ended", true, false, IncomeGeneratorStates::Available},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        const TemporaryFolder data;
        GeneratorsGame game(data);
        if (each.brokenBefore) game.obstacles->DestroyedObstacles = {{2, 3}};
        game.start();
        if (!each.brokenBefore) game.generator->Unlock(true);  // must do nothing, because the building is still covered
        if (each.breaksNow) publish(ObstacleCompleteEvent{.idPos = {2, 3}});
        EXPECT_EQ(game.generator->GeneratorState(), each.state);
        EXPECT_FALSE(game.factory->CanUnlockGateAtDistance(3));
        EXPECT_TRUE(game.factory->CanUnlockGateAtDistance(2));

        publish(ActivationFromUiEvent{.ObjectIdPos = {2, 3}});
        EXPECT_EQ(game.factory->CanUnlockGateAtDistance(3), each.state == IncomeGeneratorStates::Available);
        // When a save is loaded, obstacles are restored after generators.
        publish(ObstacleCompleteEvent{.idPos = {2, 3}, .IsLoad = true});
        EXPECT_NE(game.generator->GeneratorState(), IncomeGeneratorStates::Locked);
    }
}

// Automated buildings pay for every cycle of the time away. Others pay for one cycle, and only when they are tapped.
TEST(IncomeGenerators, PayWholeCyclesAndKeepTheRest) {
    const TemporaryFolder data;
    GeneratorsGame game(data);
    game.obstacles->DestroyedObstacles = {{2, 3}};
    game.start();
    game.generator->Unlock(true);
    game.time().SkipActualTime(21);  // 10.5 cycles of the starter building, 2.1 of the other building
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Automated), 40);
    EXPECT_EQ(game.factory->TotalIncomeEarnedLastCycle(), 40);
    EXPECT_EQ(game.factory->CurrentTotalIncomePerSecond(), 2);
    game.game.frame(0.9);
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Automated), 40);
    game.game.frame(0.2);
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Automated), 44);
    publish(TriggerTimeSkipEvent{.SecondsToSkip = 20, .TimeSkipMethod = TimeSkipMethodTypes::TimeSkipItem});
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Automated), 84);

    game.start();  // simulates a restart of the game
    ASSERT_TRUE(game.generator->ManuelGenerated());
    game.generator->TryCollect({});
    game.generator->TryCollect({});  // a second tap finds nothing
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Manual), 4);
    game.game.frame(9.9);
    EXPECT_FALSE(game.generator->ManuelGenerated());
    game.game.frame(0.2);
    EXPECT_TRUE(game.generator->ManuelGenerated());
}

TEST(IncomeGenerators, PayNothingBeforeIncomeIsUnlockedAndLoseNothing) {
    const TemporaryFolder data;
    GeneratorsGame game(data);
    game.systems->UnlockedSystems.clear();
    game.start();
    game.game.frame(10.1);
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Automated), 0);
    game.systems->UnlockedSystems = {SystemUnlockingTypes::BuildingIncome};
    game.game.frame(0.1);
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Automated), 20);
}

// Thirty years are half a billion cycles, which is too many to roll each one separately.
TEST(IncomeGenerators, DrawCritsForAnyTimeAwayAtOnce) {
    const TemporaryFolder data;
    GeneratorsGame game(data);
    game.start();
    *GameRandom = Random(1);
    game.level->get<TestCards>().owned = CardStatTypes::GlobalFactoryCritIncome;
    game.level->get<TestCards>().value = 11;  // a tenth of the cycles pays eleven times as much: twice the income
    for (const double days : {0.1, 30 * 365.0}) {
        const double plain = days * 86400 / 2 * 4;
        const int64_t then = game.time().NowTicks() + SecondsToTicks(days * 86400);
        EXPECT_NEAR(game.factory->GetPredictedIncome(then) / plain, 2, 0.1) << "what the bag promises";
        publish(TriggerTimeSkipEvent{.SecondsToSkip = days * 86400});
        EXPECT_NEAR(game.factory->TotalIncomeEarnedLastCycle() / plain, 2, 0.1) << days;
    }
}

TEST(IncomeGenerators, GrowByLevelsAndMilestones) {
    const IncomeGeneratorSettings settings;
    const struct {
        int level, milestone, done;
        double income;
    } cases[] = {{0, 0, 0, 4}, {18, 0, 18, 76}, {19, 1, 0, 320}, {20, 1, 1, 336}, {38, 1, 19, 624}, {39, 2, 0, 2560}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.level);
        const MilestonePlace place = settings.GetMilestoneIndexForLevel(each.level);
        EXPECT_EQ(place.index, each.milestone);
        EXPECT_EQ(place.levelsThisMilestone, each.done);
        EXPECT_EQ(settings.GetIncomePerCycle(each.level), each.income);
    }
    IncomeGeneratorSettings loops;
    loops.mileStoneRateInitial = {10, 3};
    loops.mileStoneRateLooping = {5, 7};
    for (const auto [index, rate] : {std::pair{0, 9}, {1, 3}, {2, 5}, {3, 7}, {4, 5}}) {
        EXPECT_EQ(loops.GetRateForMilestoneIndex(index), rate) << index;
    }
    EXPECT_DOUBLE_EQ(settings.GetUpgradeCostAtLevel(1), 166.4);
    const UpgradeBatch least = settings.GetNumPossibleUpgradesForBudget(0, false, 0, 1, 5);
    EXPECT_EQ(least.count, 1);
    EXPECT_EQ(least.totalUpgradeCost, 128);
    EXPECT_EQ(settings.GetNumPossibleUpgradesForBudget(0, false, 300, 1, 5).count, 2);
    EXPECT_EQ(settings.GetNumPossibleUpgradesForBudget(0, true, 0, 1, 5).count, 5);
    EXPECT_EQ((IncomeGeneratorMilestoneReward{.MilestoneBase = -5}.GetMilestoneRewardAmount(1, 1)), 1);
    EXPECT_EQ((IncomeGeneratorMilestoneReward{.MilestoneBase = 5, .MilestoneLinearIncrease = 2, .StageLinearMult = 1}
                   .GetMilestoneRewardAmount(2, 2)),
              28);
}

// An invalid value in a content file is logged and replaced. The game still runs.
TEST(IncomeGenerators, AnEmptyMilestoneTableIsReplaced) {
    const Game game;
    const ContentFolder content{{"Bad.json", R"({"type": "IncomeGeneratorSettings", "mileStoneRateLooping": [0]})"}};
    const LogRecorder log;
    const Asset<IncomeGeneratorSettings> bad("Bad");
    EXPECT_GT(bad->GetIncomePerCycle(500), 0);
    EXPECT_TRUE(log.has("Bad.json:1: mileStoneRateLooping needs numbers above 0"));
}

TEST(IncomeGenerators, AreUpgradedForGoldAndPayElixirForMilestones) {
    const TemporaryFolder data;
    GeneratorsGame game(data);
    game.start();
    IncomeGeneratorInstance& starter = *game.factory->StarterBuilding();
    const auto grantGold = [](double amount) {
        publish(GrantCurrencyEvent{.Amount = amount, .CollectionMethod = CollectionMethodTypes::None});
    };
    grantGold(starter.Upgrader.GetCostForMilestoneUpgrade() - 1);
    starter.Upgrader.AutoUpgrade(true);  // one gold short of the milestone
    EXPECT_EQ(starter.LevelIndex(), 0);
    grantGold(1);
    starter.Upgrader.AutoUpgrade(true);
    EXPECT_EQ(starter.LevelIndex(), 19);
    EXPECT_LT(game.purse().GetCurrency(CurrencyTypes::Gold), 1);
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Milestone), 5);
    EXPECT_EQ(game.factory->CurrentTotalIncomePerSecond(), 160);

    grantGold(starter.Upgrader.GetCostForUpgrades(2) + 1);
    // The starter building gets the remaining gold.
    game.level->get<IncomeGeneratorController>().AutoUpgradeIncomeGenerators(9);
    EXPECT_EQ(starter.LevelIndex(), 21);
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Milestone), 5);
}

TEST(IncomeGenerators, LookOpenOnceTheyAreActivated) {
    const TemporaryFolder data;
    GeneratorsGame game(data, true);
    game.start();
    const auto looksOpen = [&] { return game.part("Open").active(); };
    publish(ObstacleCompleteEvent{.idPos = {2, 3}});
    EXPECT_FALSE(looksOpen());
    game.generator->Unlock(true);
    EXPECT_TRUE(looksOpen());
    game.game.frame(game.generator->Cycles.GetSecondsPerCycle() + 0.1);
    game.generator->TryCollect({});
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Manual), game.generator->Settings.StartingIncomePerCycle);
}

TEST(IncomeGenerators, SendABoxToTheDoorThatTurnsIntoCoins) {
    const TemporaryFolder data;
    GeneratorsGame game(data, true);
    game.obstacles->DestroyedObstacles = {{2, 3}};
    game.start();
    game.generator->Unlock(true);
    const double cycle = game.generator->Cycles.GetSecondsPerCycle();
    const auto way = [&] {
        const Vec3 from = game.part("Open/From").position();
        return length(game.part("Open/Box").position() - from) / length(game.part("Open/To").position() - from);
    };
    auto& coins = *game.part("Open/Paid/Effect").get<ParticleSystem>();
    int bursts = 0;
    const auto pass = [&](double seconds, double frame) {
        for (double passed = frame / 2; passed < seconds; passed += frame) {
            game.game.frame(frame);
            bursts += coins.playing();
            coins.clear();
        }
    };
    EXPECT_TRUE(game.part("Open/Box").getBelow<ModelView>());
    EXPECT_EQ(game.generator->Model()->GetJubblePosition(), game.part("Open/Stand/Sweet").position());

    pass(cycle - 0.75, 0.05);  // the box is halfway to the door
    EXPECT_NEAR(way(), 0.5, 0.05);
    pass(cycle, 0.05);
    EXPECT_NEAR(way(), 1, 0.001) << "it waits for the tap";
    EXPECT_EQ(bursts, 0);
    game.generator->TryCollect({});
    pass(0.05, 0.05);
    EXPECT_EQ(way(), 0);
    EXPECT_EQ(bursts, 1);

    publish(AutomateFactoryFromUIEvent{.objectIdPos = {2, 3}});
    pass(0.2, 0.05);
    for (const double frame : {0.005, 0.4}) {  // the box is at the door for several frames, or for none
        bursts = 0;
        pass(3 * cycle, frame);
        EXPECT_EQ(bursts, 3) << frame;
    }
}

TEST(IncomeGenerators, LightUpForABoostThatIsTheirs) {
    const struct {
        bool isActive;
        GridVector boosted;
        bool lightsUp;
    } cases[] = {{true, {0, 0}, true}, {true, {2, 3}, true}, {true, {3, 3}, false}, {false, {0, 0}, false}};
    for (const auto& each : cases) {
        const TemporaryFolder data;
        GeneratorsGame game(data, true);
        game.obstacles->DestroyedObstacles = {{2, 3}};
        game.start();
        if (each.isActive) game.generator->Unlock(true);
        publish(BoosterAllowEffectsEvent{each.boosted});
        EXPECT_EQ(game.part("Boost").get<ParticleSystem>()->playing(), each.lightsUp) << each.boosted.ToString();
    }
}

// The building has been waiting for a tap for several cycles. When it is automated, it pays for one of them, and the
// current cycle continues.
TEST(IncomeGenerators, PayTheWaitingCycleWhenTheyAreAutomated) {
    const TemporaryFolder data;
    GeneratorsGame game(data);
    game.obstacles->DestroyedObstacles = {{2, 3}};
    game.systems->UnlockedSystems = {SystemUnlockingTypes::BuildingIncome};
    game.start();
    game.generator->Unlock(true);
    game.time().SkipActualTime(35);
    const double before = game.gold(CollectionMethodTypes::FromBuilding_Automated);
    publish(AutomateFactoryFromUIEvent{.objectIdPos = {2, 3}});
    publish(TriggerTimeSkipEvent());
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Automated) - before, 4);
    publish(TriggerTimeSkipEvent{.SecondsToSkip = 5.1});
    EXPECT_EQ(game.factory->TotalIncomeEarnedLastCycle(), 4 + 3 * 4);
}

TEST(IncomeGenerators, EarnAWholeNightWhenAKillFollowedTheirAutomation) {
    const TemporaryFolder data;
    GeneratorsGame game(data);
    game.obstacles->DestroyedObstacles = {{2, 3}};
    game.start();
    game.generator->Unlock(true);
    game.time().SkipActualTime(35);
    IncomeGeneratorData& record = *game.generator->GetStateData();
    struct Disk : LivingObject {
        explicit Disk(const IncomeGeneratorData& record) {
            on([&](const SaveGameEvent&) { saved = record; });
        }
        ~Disk() override { end(); }
        IncomeGeneratorData saved;
    } disk(record);
    publish(AutomateFactoryFromUIEvent{.objectIdPos = {2, 3}});
    record = disk.saved;
    game.start();
    game.time().SkipActualTime(100);  // 50 cycles of the starter building, 10 of the other building
    EXPECT_EQ(game.gold(CollectionMethodTypes::FromBuilding_Automated), 240);
}
