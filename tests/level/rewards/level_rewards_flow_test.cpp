// Tests stat bonuses, chests, worker rewards and time skips in the running game.
#include <gtest/gtest.h>

#include <set>

#include "ads/api/VizeDozidMessages.h"
#include "analytics/api/ConsumableAnalyticEvent.h"
#include "core/config/ConfigService.h"
#include "core/save/data/AccountData.h"
#include "core/time/TimeMessages.h"
#include "engine/storage/preferences.h"
#include "level/api/GateMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/gates/CheckPointStatSettings.h"
#include "level/grid/LevelGridState.h"
#include "level/launcher/BonusBoxController.h"
#include "level/launcher/SpawnerController.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/obstacles/ObstacleRewardDropper.h"
#include "level/rewards/ConsumeTimeSkipProcessor.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/cards/TreatBoxSettings.h"
#include "rewards/chests/ChestFactory.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/inventory/ConsumableService.h"
#include "rewards/inventory/InventoryService.h"
#include "support/driver.h"

namespace {
constexpr ElementId TenMinutes = 41010;

IncomeGeneratorInstance& starterOf(Driver& game) { return *game.service<IncomeGeneratorFactory>().StarterBuilding(); }
double incomeOf(Driver& game) { return game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond(); }
int skipsHeld(Driver& game) { return game.service<InventoryService>().GetPlayerInventory()->Count(); }

std::shared_ptr<RewardResults> giveAt(Driver& game, std::shared_ptr<const RewardData> reward, GridVector cell,
                                      const RewardGrantOptions& how = {}) {
    auto& granting = game.service<IRewardGrantingService>();
    const auto results = granting.GetRewardResults(reward, {.gridVector = cell}).at(0);
    granting.PublishReward(*results, how);
    return results;
}

double secondsIn(const std::vector<TriggerTimeSkipEvent>& skips) {
    double sum = 0;
    for (const TriggerTimeSkipEvent& skip : skips) sum += skip.SecondsToSkip;
    return sum;
}
}  // namespace

// Tests the value of each stat after a treat box, an opened gate and a card have changed it.
TEST(StatOrder, LeadsFromTreatBoxOverCheckpointToCard) {
    using Treat = TreatBoxStatTypes;
    using Gate = CheckPointStatTypes;
    const struct {
        Treat treatStat;
        float treat;
        Gate gateStat;
        float gate;
        const char* card;
        double cardValue;
        double (*read)(Driver& game);
        double (*expected)(double plain);
    } cases[] = {
        {Treat::TreatBoxWorkerDps, 1.5, Gate::CheckPointWorkerDps, 1.25, "PickCard", 3,
         [](Driver& game) { return game.service<WorkerFactory>().GetTotalDirectDPSWithAllBonusesAdded(100); },
         [](double plain) { return plain * 1.5 * 1.25 * 3; }},
        // This card replaces the treat box's bonus.
        {Treat::TreatBoxWorkerDps, 1.5, Gate::CheckPointWorkerDps, 1.25, "TreatMalletCard", 4,
         [](Driver& game) { return game.service<WorkerFactory>().GetTotalDirectDPSWithAllBonusesAdded(100); },
         [](double plain) { return plain * 4 * 1.25; }},
        {Treat::TreatBoxWumbleCriticalChance, 0.25, Gate::CheckPointWumbleCriticalChance, 0.125, "TargetCard", 0.0625,
         [](Driver& game) { return game.service<WorkerFactory>().GetTotalDirectDPSWithAllBonusesAdded(100); },
         [](double plain) { return plain * (1 + 0.4375); }},  // 43.75 % of the hits do double damage
        {Treat::TreatBoxWumbleCriticalChanceMultiplier, 1, Gate::CheckPointWumbleCriticalChanceMultiplier, 0.5,
         "MittCard", 3, [](Driver& game) { return game.service<WorkerFactory>().GetWorkerCritDamageMultiplier(); },
         [](double) { return 1 + 0.5 + 3; }},
        {Treat::TreatBoxAllFactoryIncome, 2, Gate::CheckPointAllFactoryIncome, 1.25, "CakeCard", 3, incomeOf,
         [](double plain) { return plain * 3 * 2 * 1.25; }},
        {Treat::TreatBoxAllFactoryIncome, 2, Gate::CheckPointAllFactoryIncome, 1.25, "GummyStandCard", 8, incomeOf,
         [](double plain) { return plain * 8 * 2 * 1.25; }},
        {Treat::TreatBoxFactorySpeed, 0.875, Gate::CheckPointFactorySpeed, 0.75, "BootCard", 0.5,
         [](Driver& game) { return double(starterOf(game).Cycles.GetSpeedMultiplier()); },
         [](double) { return 0.875 * 0.75 * 0.5; }},
        {Treat::TreatBoxWorkerCostReduction, 0.5, Gate::CheckPointWorkerCostReduction, 0.25, "PriceTagCard", 2,
         [](Driver& game) { return game.service<WorkerFactory>().GetNextWorkerCost(); },
         [](double plain) { return plain / 0.5 / 0.25 / 2; }},
        {Treat::TreatBoxBaseObstacleProfit, 2, Gate::CheckPointBaseObstacleProfit, 1.5, "CartCard", 4,
         [](Driver& game) { return game.service<ObstacleRewardDropper>().GetGoldInSeconds(10); },
         [](double plain) { return plain * 2 * 1.5 * 4; }},
        // This treat box multiplies the gold by its value minus 1, so a value of 3 doubles the gold.
        {Treat::TreatBoxBonusBoxGold, 3, Gate::CheckPointBonusBoxGold, 1.5, "GoldGiftCard", 4,
         [](Driver& game) { return game.service<BonusBoxController>().GetModifiedBonusBoxGold(100); },
         [](double plain) { return plain * 1.5 * 2 * 4; }},
        {Treat::TreatBoxWorkerSpawnTimeReduction, 1, Gate::CheckPointWorkerSpawnTimeReduction, 2, "BellCard", 4,
         [](Driver& game) { return double(game.service<SpawnerController>().GetTimerCycleInSeconds()); },
         [](double plain) { return plain - 2 - 1 - 4; }},
        // Integer stats are truncated after each step, so fractions never add up.
        {Treat::TreatBoxBaseWumbleSpawnerLevel, 1.5, Gate::CheckPointBaseWumbleSpawnerLevel, 2.5, "HatCard", 4.5,
         [](Driver& game) { return double(game.service<WorkerFactory>().GetSpawnLevel()); },
         [](double plain) { return plain + 1 + 2 + 4; }},
        {Treat::TreatBoxWumbleLimit, 1.5, Gate::CheckPointWumbleLimit, 2.5, "TeacupCard", 4.5,
         [](Driver& game) { return double(game.service<LevelGridState>().MaxBaseOccupiedLimit()); },
         [](double plain) { return plain + 2 + 1 + 4; }},
    };
    for (const auto& each : cases) {
        Driver game;
        game.wait(0.2);
        const double plain = each.read(game);
        TreatBoxData& box = *Asset<TreatBoxData>("GameData/rewards/treats/DamageTreat");
        box.TreatStatType = each.treatStat;
        box.BaseMultiplier = each.treat;
        game.service<ConfigService>().NeedDynamicConfig<CheckPointStatSettings>().AllCheckPointStats = {
            {.StatType = each.gateStat, .Value = each.gate}};
        Asset<CardData>(format("GameData/rewards/cards/{}", each.card))->StatValueDefinition = {{each.cardValue}};
        publish(GrantTreatBoxEvent{ObstacleRewardTypes::TreatBoxA});
        publish(GateOpenedEvent{.Pos = {1, 0}});
        publish(GrantCardsEvent{{{each.card, 1}}});
        EXPECT_DOUBLE_EQ(each.read(game), each.expected(plain)) << each.card;
    }
}

TEST(StatOrder, TreatBoxesAndCheckpointsCountAtOnce) {
    Driver game;
    game.wait(0.2);
    const double plain = incomeOf(game);
    publish(GrantTreatBoxEvent{ObstacleRewardTypes::TreatBoxB});
    EXPECT_EQ(incomeOf(game), 2 * plain);
    game.service<ConfigService>().NeedDynamicConfig<CheckPointStatSettings>().AllCheckPointStats = {
        {.StatType = CheckPointStatTypes::CheckPointAllFactoryIncome, .Value = 1.5}};
    publish(GateOpenedEvent{.Pos = {1, 0}});
    EXPECT_EQ(incomeOf(game), 3 * plain);
}

TEST(LevelRewards, AChestsCardIsUpgradedAndEarnsMoreAlsoAfterAKill) {
    Driver game;
    game.wait(0.2);
    const double plain = incomeOf(game);
    for (int i = 0; i < 2; ++i)
        publish(GrantChestEvent{{.ChestType = ChestTypes::Wooden, .GuaranteedCards = {"GummyCard"}}});
    game.backToLevel();
    EXPECT_EQ(incomeOf(game), 2 * plain);
    publish(UpgradeCardEvent{"GummyCard"});
    EXPECT_EQ(incomeOf(game), 4 * plain);
    game.frame();
    game.kill();
    game.start();
    EXPECT_EQ(incomeOf(game), 4 * plain);
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), 0);
}

TEST(LevelRewards, AChestWithFixedContentsIsNotRolled) {
    Driver game(
        {.content = {{"GameData/Welcome.json", R"({"type": "ChestRewardOverrideSettings", "ChestToReward": "Golden",
                                "AllChestCurrencyOverrides": [{"CurrencyTypes": "Gem", "CurrencyAmount": 33}],
                                "AllChestCardOverrides": [{"CardToReward": "GameData/rewards/cards/HatCard", "AmountToReward": 5}]})"}}});
    auto& chests = game.service<ChestFactory>();
    const Asset<ChestRewardOverrideSettings> welcome("GameData/Welcome");
    EXPECT_EQ(chests.GetChestRewardPreview({.FixedContents = welcome}).TotalCardRewards(), 5);
    EXPECT_EQ(chests.GrantChestContents({.ChestType = ChestTypes::Wooden, .FixedContents = welcome}).ChestType,
              ChestTypes::Golden);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), 33);
    EXPECT_EQ(game.service<CardService>().GetCardInstance("HatCard")->CardAmount(), 5);
    EXPECT_EQ(game.service<CardService>().GetTotalOwnedCards(), 1);
}

TEST(LevelRewards, PaySecondsOfIncomeAndShowAHeldWorkerWhenReleased) {
    Driver game;
    const double gold = game.wallet(CurrencyTypes::Gold);
    giveAt(game, std::make_shared<RewardCurrencyInSeconds>(60), {3, -1}, {.multiplier = 5});
    EXPECT_GT(incomeOf(game), 0);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gold), gold + 60 * incomeOf(game));

    const auto held = giveAt(game, std::make_shared<RewardWorker>(2), {3, -1}, {.holdReward = true});
    const WorkerInstanceBase& worker =
        *game.service<WorkerFactory>().TryGetWorkerWithId(dynamic_cast<WorkerRewardResults&>(*held).WorkerID);
    EXPECT_EQ(worker.LevelIndex(), 2);
    game.wait(1);
    EXPECT_FALSE(worker.Model()->object().active());
    game.service<IRewardGrantingService>().ReleaseRewardResults(*held);
    EXPECT_TRUE(worker.Model()->object().active());
    game.wait(3);
}

TEST(LevelRewards, GiveALoneWorkerThatFellBehindAPartner) {
    const struct {
        std::vector<int> workers;
        int modifier;
        bool catchUp;
        std::set<int> levels;
    } cases[] = {{{6}, 0, false, {10}}, {{6, 9}, 0, true, {6}}, {{7}, 0, true, {7, 10}}, {{6, 6}, 0, true, {10}},
                 {{9}, -2, true, {8}},  {{}, 0, true, {10}},    {{}, -12, false, {0}}};
    Driver game;
    auto& workers = game.service<WorkerFactory>();
    for (const auto& each : cases) {
        workers.RemoveEntireWorkforce();
        workers.CurrentWorkforceData()->SpawnerLevelIndex = 10;
        int column = 1;
        for (const int level : each.workers)
            giveAt(game, std::make_shared<RewardWorker>(level - 10), {column += 2, -1});
        const auto reward = std::make_shared<RewardWorker>(each.modifier);
        reward->UseCatchupRule = each.catchUp;
        std::set<int> levels;
        for (int i = 0; i < 30; ++i) {
            const auto results = game.service<IRewardGrantingService>().GetRewardResults(reward).at(0);
            levels.insert(dynamic_cast<WorkerRewardResults&>(*results).WorkerLevelIndex);
        }
        EXPECT_EQ(levels, each.levels);
    }
}

TEST(TimeSkipItems, SkipAllOfTheirTimeOnceHoweverTheUseEnds) {
    for (const std::string way :
         {"at once", "in slices", "tapped", "no duration", "nobody waits", "closed", "minimised"}) {
        SCOPED_TRACE(way);
        Driver game;
        game.service<InventoryService>().GrantItems(TenMinutes, 3);
        if (way == "no duration") game.service<Preferences>().setFloat(DebugPlayerPrefDurationKey, 0);
        const auto& skips = game.record<TriggerTimeSkipEvent>();
        const auto& reports = game.record<ConsumableAnalyticEvent>();
        const double expectedGold = game.wallet(CurrencyTypes::Gold) + 1200 * incomeOf(game),
                     leeway = 6 * incomeOf(game);
        auto& items = game.service<ConsumableService>();
        const ConsumptionRequest two{
            .VariantId = TenMinutes, .Quantity = 2, .Context = {.TargetPos = GridVector{3, 4}}};

        ConsumptionOutcome result = way == "at once" ? items.Consume(two) : nullptr;
        if (!result) {
            Cancellation tap;
            Task<ConsumptionOutcome> use = items.ConsumeAsync(two, tap);
            if (way != "no duration") {
                game.wait(0.8);
                EXPECT_NEAR(secondsIn(skips), 480, 35);
                EXPECT_EQ(Game::current().timeScale, 3);
                EXPECT_EQ(items.Consume({TenMinutes})->Error, "Other items are being used");
                EXPECT_FALSE(items.ConsumeAsync({TenMinutes}).result()->Successful());
            }
            if (way == "tapped") tap.cancel();
            if (way == "nobody waits" || way == "closed") use.cancel();
            if (way == "minimised") game.pause(TimeSpan::FromSeconds(1));
            if (way == "closed") game.restart();
            game.wait(way == "in slices" || way == "nobody waits" ? 1.3 : 0.1);
            if (way != "nobody waits" && way != "closed") result = use.result();
        }
        EXPECT_NEAR(secondsIn(skips), 1200, 0.01);
        EXPECT_NEAR(game.wallet(CurrencyTypes::Gold), expectedGold, leeway);
        if (result)
            EXPECT_NEAR(dynamic_cast<const TimeSkipConsumptionResult&>(*result).GoldEarned, 1200 * incomeOf(game),
                        leeway);
        EXPECT_EQ(skipsHeld(game), 1);
        ASSERT_EQ(reports.size(), 1u);
        const ConsumableParameters& reported = reports[0].ConsumableParameters;
        EXPECT_EQ(reported.consumableName + " " + reported.source + " " + reported.targetNode,
                  "TimeSkip10m Player x: 3, y: 4");
    }
}

TEST(TimeSkipItems, AreStillThereAndHaveEarnedNothingAfterAKillInTheMiddle) {
    Driver game;
    game.service<InventoryService>().GrantItems(TenMinutes, 3);
    game.frame();
    run(game.service<ConsumableService>().ConsumeAsync({TenMinutes, 2}));
    game.wait(1);
    publish(SaveGameEvent{.ForceSave = true});
    game.frame();
    game.kill();
    game.start();
    EXPECT_EQ(skipsHeld(game), 3);
    EXPECT_LT(game.wallet(CurrencyTypes::Gold), 300 * incomeOf(game));
}
