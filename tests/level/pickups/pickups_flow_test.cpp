#include <gtest/gtest.h>

#include "analytics/api/TransactionAnalyticEvent.h"
#include "collections/wumbles/wumble_player.h"
#include "core/config/ConfigService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SaveData.h"
#include "engine/world/world_view.h"
#include "level/api/ActivationMessages.h"
#include "level/api/BoxMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MarkerMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/boxes/BoxModel.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/hidden_pickup.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyController.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"
#include "level/small_quarry.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/TreatBoxMessages.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardService.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/cards/TreatBoxSettings.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/granting/ObstacleRewardSettings.h"
#include "tutorial/targets/FTUETarget.h"

namespace {
const LevelCurrencyInstance* currencyAt(SmallQuarry& game, GridVector cell) {
    return game.service<LevelCurrencyFactory>().At(cell);
}

void killAndStart(SmallQuarry& game) {
    game.wait(0.2);
    game.kill();
    game.start();
    game.backToLevel();
}
}  // namespace

TEST(Pickups, APlainObstacleLeavesTheFixedAmountInItsList) {
    SmallQuarry game;
    const LevelLayout& level = *game.service<ConfigService>().GetDynamicConfig<LevelLayoutSet>()->levels.at(0);
    level.BasicObstacleRewardListSettings->BasicRewardList = {
        {.RewardType = RewardTypes::DirectCurrency, .CurrencyRewardType = CurrencyTypes::Elixir, .Value = 7}};
    game.dig(game.Plain);
    game.wait(1);
    EXPECT_EQ(currencyAt(game, game.Plain)->Amount(), 7);
}

TEST(Pickups, ObstaclesLeaveWhatTheirLevelSays) {
    SmallQuarry game;
    const auto& reports = game.record<ObstacleModifiedAnalyticEvent>();
    const double income = game.service<IncomeGeneratorFactory>().CurrentTotalIncomePerSecond();
    for (const GridVector cell : {game.Plain, game.Gems, game.Chest, game.Treat, game.Building}) game.dig(cell);
    killAndStart(game);  // the reward list must continue where it stopped
    for (const GridVector cell : {game.SecondPlain, game.ThirdPlain}) game.dig(cell);
    game.wait(1);
    game.picture("pickups");

    EXPECT_EQ(game.service<LevelCurrencyFactory>().TotalLevelCurrenciesCount(), 4) << "the building leaves nothing";
    EXPECT_EQ(currencyAt(game, game.Plain)->Amount(), 10 * income);
    EXPECT_EQ(currencyAt(game, game.SecondPlain)->CurrencyType(), CurrencyTypes::Gem);
    EXPECT_GE(currencyAt(game, game.SecondPlain)->Amount(), 1);
    EXPECT_EQ(currencyAt(game, game.ThirdPlain)->Amount(), 30 * income) << "the list is used up";
    EXPECT_EQ(currencyAt(game, game.Gems)->Amount(), 2);
    const auto* chest = game.service<LevelChestFactory>().At(game.Chest);
    ASSERT_TRUE(chest);
    EXPECT_EQ(chest->ChestType(), ChestTypes::Bronze);
    EXPECT_EQ(chest->StateData->LevelProgression, 12);
    EXPECT_EQ(game.service<LevelTreatBoxFactory>().At(game.Treat)->StatType(), ObstacleRewardTypes::TreatBoxB);

    std::string reported;
    for (const auto& report : reports) {
        if (report.ObstacleStatus == "COMPLETE") reported += report.RewardType + ",";
    }
    EXPECT_EQ(reported, "Gold,Gem,Bronze,TreatBoxWorkerDps,,Gem,Gold,");
}

TEST(Pickups, RightBehindABuildingAreTakenByTheirMiddle) {
    SmallQuarry game;
    game.dig(game.Building);
    publish(ActivationFromUiEvent{game.Building, ActivationObjectTypes::Factory});
    game.wait(1);
    game.backToLevel();
    const auto& taps = game.record<ObstacleTappedEvent>();
    const auto& camera = *game.service<CameraController>().WorldCamera;
    const GridVector behind = game.Building + GridVector{0, 2};
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Elixir, 5, behind});
    game.wait(1);
    game.tapScreen(camera.toScreen(behind.ToVec3XZ() + Vec3{0.5f, 0.3f, 0}));  // taps the roof next to the pickup
    EXPECT_EQ(taps.size(), 1u);
    EXPECT_TRUE(currencyAt(game, behind));
    game.backToLevel();
    game.tapScreen(camera.toScreen(behind.ToVec3XZ() + Vec3{0, 0.3f, 0}));
    game.wait(0.2);
    EXPECT_EQ(taps.size(), 1u);
    EXPECT_FALSE(currencyAt(game, behind));
}

TEST(Pickups, SurviveAKillAndPayOnce) {
    SmallQuarry game;
    const auto& chests = game.record<GrantChestEvent>();
    const auto& treats = game.record<UIShowTreatBoxRewardPopupEvent>();
    for (const GridVector cell : {game.Plain, game.Gems, game.Chest, game.Treat}) game.dig(cell);
    killAndStart(game);

    game.tap(game.Plain);
    killAndStart(game);
    EXPECT_FALSE(currencyAt(game, game.Plain));

    const double gems = game.wallet(CurrencyTypes::Gem);
    game.tap(game.Gems);
    killAndStart(game);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 2);
    EXPECT_FALSE(currencyAt(game, game.Gems));

    game.tap(game.Chest);
    const double elixir = game.wallet(CurrencyTypes::Elixir);
    game.kill();  // before anything else can save the game
    game.start();
    game.backToLevel();
    ASSERT_EQ(chests.size(), 1u);
    EXPECT_EQ(chests[0].ProgressionLevel, 12);
    EXPECT_GT(elixir, 0);
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), elixir);
    EXPECT_FALSE(game.service<LevelChestFactory>().HasRemainingPremiumRewards());

    game.tap(game.Treat);
    killAndStart(game);  // while the popup is open
    EXPECT_EQ(game.service<TreatBoxService>().ModifyValue(TreatBoxStatTypes::TreatBoxAllFactoryIncome, 1), 2);
    ASSERT_EQ(treats.size(), 1u);
    EXPECT_EQ(treats[0].TreatBoxStatTypes, ObstacleRewardTypes::TreatBoxB);
    EXPECT_TRUE(game.service<LevelTreatBoxFactory>().Instances().empty());
}

TEST(Pickups, StayOnTheGroundIfTheyCannotBeGranted) {
    SmallQuarry game;
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    for (const GridVector cell : {game.Chest, game.Treat}) game.dig(cell);
    Asset<ChestBaseTypeSettings>("GameData/rewards/chests/ChestBase")->CurrencyTypeToCurrencySettingsDict = {};
    game.expectError("not found in CurrencyTypeToCurrencySettingsDict");
    game.tap(game.Chest);
    EXPECT_TRUE(screens.empty());
    Asset<TreatBoxSettings>("settings/rewards/TreatBoxes")->AllTreatBoxMappedData = {};
    game.expectError("Could Not Find Stat type");
    game.tap(game.Treat);

    killAndStart(game);  // loads the settings again
    game.tap(game.Chest);
    game.backToLevel();
    EXPECT_EQ(screens.size(), 1u);
    EXPECT_FALSE(game.service<LevelChestFactory>().At(game.Chest));
    game.tap(game.Treat);
    game.waitFor(TollmarkPanelIds::POPUP_TREATBOX);
    EXPECT_FALSE(game.service<LevelTreatBoxFactory>().At(game.Treat));
}

TEST(Pickups, AreTakenByAWorkerThatIsPutOnThemButOnlyCurrencyByOneThatIsPushed) {
    SmallQuarry game;
    for (const GridVector cell : {game.Plain, game.Gems, game.Chest, game.Treat}) game.dig(cell);
    for (const GridVector cell : {game.Plain, game.Chest, game.Treat}) publish(MarkerDisplacedEvent{.Pos = cell});
    EXPECT_FALSE(currencyAt(game, game.Plain));
    EXPECT_EQ(game.service<LevelChestFactory>().Instances().size(), 1u);
    EXPECT_EQ(game.service<LevelTreatBoxFactory>().Instances().size(), 1u);

    GridVector worker{3, 1};
    game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, worker, -1, true);
    game.wait(1);
    worker = game.service<WorkerFactory>()[0].Pos();
    for (const GridVector cell : {game.Gems, game.Chest, game.Treat}) {
        game.drag(worker, cell);
        game.wait(1);
        game.backToLevel();
        worker = game.service<WorkerFactory>()[0].Pos();
    }
    EXPECT_FALSE(currencyAt(game, game.Gems));
    EXPECT_TRUE(game.service<LevelChestFactory>().Instances().empty());
    EXPECT_TRUE(game.service<LevelTreatBoxFactory>().Instances().empty());
}

TEST(Pickups, AreTakenByATapOnWhoHidesThem) {
    SmallQuarry game;
    publish(SpawnLevelTreatBoxEvent{ObstacleRewardTypes::TreatBoxB, {3, 2}});
    game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, {3, 1}, -1, true);
    game.wait(1);
    const auto& touched = game.record<WorkerReleasedFromPlayerTouchEvent>();
    game.picture("hidden");
    game.tapScreen(WorldCamera()->toScreen(Vec3{3, 0.25f, 2}));
    EXPECT_EQ(touched.size(), 1u);
    EXPECT_TRUE(game.service<LevelTreatBoxFactory>().Instances().empty());
}

TEST(Pickups, HopUpNowAndThenBehindWhoHidesThem) {
    SmallQuarry game;
    const GridVector box{6, 3};
    for (const GridVector cell : {game.Plain, game.SecondPlain, game.ThirdPlain, game.Gems, game.Chest, game.Treat})
        game.dig(cell);  // so that no worker walks off to dig
    publish(SpawnBoxEvent{.Pos = box});
    game.wait(1.5);  // until workers no longer step aside for the new chest
    for (const GridVector cell : {game.Plain, game.Chest, game.Treat, box})
        game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, cell - GridVector::forward, -1,
                                                              true);
    const SceneObject* hidden[] = {
        currencyAt(game, game.Plain)->Model->Art(), game.service<LevelChestFactory>().At(game.Chest)->Model->Art(),
        game.service<LevelTreatBoxFactory>().At(game.Treat)->Model->Art(), game.service<BoxFactory>()[0].Model->Art()};
    const SceneObject& inSight = *currencyAt(game, game.ThirdPlain)->Model->Art();
    float highest[std::size(hidden)] = {}, lowest[std::size(hidden)] = {};
    for (int i = 0; i < 100; ++i) {
        game.frame();
        for (size_t each = 0; each < std::size(hidden); ++each) {
            highest[each] = std::max(highest[each], hidden[each]->localPosition().y);
            lowest[each] = std::min(lowest[each], hidden[each]->localPosition().y);
        }
        EXPECT_EQ(inSight.localPosition().y, 0);
    }
    for (size_t each = 0; each < std::size(hidden); ++each)
        EXPECT_GT(highest[each] - lowest[each], 1) << "his cap would hide " << hidden[each]->path();
}

TEST(Pickups, AreTouchedWhereTheyHopTo) {
    SmallQuarry game;
    publish(SpawnLevelTreatBoxEvent{ObstacleRewardTypes::TreatBoxB, {1, 2}});
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gem, 5, {3, 2}});
    auto& workers = game.service<WorkerFactory>();
    workers.CreateNewWorkerInstance(0, RewardBoxTypes::NormalBox, {0, 2}, -1, true);
    for (const int x : {0, 1, 3}) workers.CreateNewWorkerInstance(0, RewardBoxTypes::None, {x, 1}, -1, true);
    game.wait(1);
    const auto touchAtItsTop = [&](const SceneObject& art) {
        game.waitUntil("it hops", [&] { return art.position().y > 1; });
        game.tapScreen(WorldCamera()->toScreen(art.position() + Vec3{0, 0.5f, 0}));
    };
    touchAtItsTop(*game.service<LevelTreatBoxFactory>().At({1, 2})->Model->Art());
    EXPECT_TRUE(game.service<LevelTreatBoxFactory>().Instances().empty());
    game.backToLevel();
    touchAtItsTop(*currencyAt(game, {3, 2})->Model->Art());
    EXPECT_FALSE(currencyAt(game, {3, 2}));
    const SceneObject& box = *game.service<BoxFactory>().Boxes().front().Model->Art();
    game.waitUntil("it hops", [&] { return box.position().y > 1; });
    game.wait(0.8);
    EXPECT_NEAR(box.position().y, 0, 1e-4) << "and comes down to the ground";
    touchAtItsTop(box);
    EXPECT_TRUE(game.service<BoxFactory>().Boxes().empty());
}

// The player aims where a pickup has just hopped, but by the time of the tap, it has come down again. The tap must
// collect the pickup, whatever is behind it.
TEST(Pickups, AreTouchedWhereTheyHoppedToWhateverATapOpensBehind) {
    constexpr GridVector treat{0, 4}, bell{1, 4}, blossom{2, 4}, building{4, 4}, gate{1, 8};
    Player player = wumbles::player(1, {{.ID = wumbles::Tuppet, .Level = 1}});
    player.content = {
        {"levels/MainLevels.json",
         R"({"type": "LevelLayoutSet", "VisualLayout": "levels/SweetsTheme", "levels": ["levels/Only"]})"},
        {"levels/Only.json", R"({"type": "LevelLayout", "MiniGameSettings": "minigames/boards/Board1",
        "Map": ["#EEEEE#", "#EEEEE#", ".......", ".......", "....BB.", "tbo.BB.", ".......", ".......", ".......", "......."],
        "Legend": {"#": {"Barrier": {}}, "o": {"Obstacle": {}}, "t": {"Obstacle": {"ObstacleRewardType": "TreatBoxB"}},
            "b": {"MetaObstacle": {"ObstacleRewardType": "MetaObstacle"}},
            "B": {"IncomeGenerator": {"Size": {"x": 2, "z": 2}, "IncomeGeneratorSettingsAddress": "Fudge", "RequiredCardLevel": 2}},
            "E": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}})"}};
    Driver game(std::move(player));
    game.backToLevel();
    EXPECT_TRUE(game.service<DerizurodoruService>().TrySpawnBlossom({blossom, TimeSpan::FromMinutes(10), {}}));
    game.wait(4);
    const auto takeBefore = [&](const char* what, GridVector thing) {
        SCOPED_TRACE(what);
        game.backToLevel();
        EXPECT_TRUE(takesWhereItHopped(game, thing - GridVector::forward));
        EXPECT_EQ(game.service<GameStateService>().CurrentGameState(), GameStateTypes::MainGameplay);
    };
    for (const GridVector thing : {treat, bell, blossom, building, gate})
        game.service<WorkerFactory>().CreateNewWorkerInstance(thing.x + thing.z, RewardBoxTypes::None,
                                                              thing - GridVector{0, 2}, -1, true);
    takeBefore("a treat box", treat);
    takeBefore("a bell", bell);
    takeBefore("a blossom", blossom);
    takeBefore("a covered building", building);
    takeBefore("a gate", gate);
    game.service<ObstacleFactory>().DestroyObstacle(building);
    game.wait(1);
    publish(ActivationFromUiEvent{building, ActivationObjectTypes::Factory});
    game.wait(30);
    takeBefore("a building with gold to collect", building);
    game.picture("nothing hidden is left");
    EXPECT_TRUE(viewOver(*game.service<IncomeGeneratorFactory>().TryGetInstanceWithID(building), "Panel")
                    .child("Income/Collect")
                    ->activeInHierarchy());
}

TEST(Pickups, LeaveWhatIsBehindThemToTheFingerWhenTheyHaveHopped) {
    SmallQuarry game;
    constexpr GridVector hidden{1, 1}, behind{1, 2};
    auto& workers = game.service<WorkerFactory>();
    for (const GridVector cell : {GridVector{1, 0}, GridVector{3, 2}})
        workers.CreateNewWorkerInstance(cell.x, RewardBoxTypes::None, cell, -1, true);
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gem, 5, hidden});
    const SceneObject& art = *currencyAt(game, hidden)->Model->Art();
    const auto at = [](GridVector cell, float height) {
        return WorldCamera()->toScreen(cell.ToVec3XZ() + Vec3{0, height, 0});
    };
    const auto waitForHop = [&] {
        game.waitUntil("it hops", [&] { return art.position().y > 1; });
        game.wait(0.5);
    };
    waitForHop();
    game.swipe(at(behind, 0.4f), at(hidden, 0));
    EXPECT_TRUE(currencyAt(game, hidden)) << "a scroll begins on the ground";
    game.wait(1);
    waitForHop();
    game.swipe(at({3, 2}, 0.4f), at(behind, 0), 6);
    game.wait(0.2);
    game.swipe(at(behind, 0.4f), at({5, 1}, 0), 6);
    game.wait(0.5);
    EXPECT_EQ(workers[1].Pos(), (GridVector{5, 1})) << "who has just come is carried on";
    EXPECT_TRUE(currencyAt(game, hidden));
}

TEST(Pickups, CurrencyCombinesMovesAndFlagsAreCollectedAtTheEnd) {
    SmallQuarry game;
    auto& ground = game.service<LevelCurrencyFactory>();
    for (int x = 0; x < 3; ++x) publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gold, 5, {x, 1}});
    const auto& reports = game.record<TransactionAnalyticEvent>();
    publish(LevelCurrencyClaimedEvent{.id = 1});
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0].TransactionClassification, TransactionClassificationTypes::FromDestroyedObstacle);
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Flag, 1, {4, 1}, 0, true});
    EXPECT_EQ(currencyAt(game, {4, 1})->Id(), 1) << "the lowest free one";
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Flag, 2, {5, 1}, 1});
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Flag, 4, {5, 1}, 0, true});
    EXPECT_EQ(ground.TotalLevelCurrenciesCount(), 3);

    publish(GenericSwapTilesEvent{{4, 1}, {6, 2}});
    game.wait(0.3);
    EXPECT_EQ(currencyAt(game, {6, 2})->Amount(), 7);
    EXPECT_EQ(currencyAt(game, {6, 2})->WorldPosition(), GridVector(6, 2).ToVec3XZ());
    EXPECT_TRUE(ground.HasRemainingPremiumRewards());

    game.service<LevelCurrencyController>().CollectAllFlagRewards();
    EXPECT_EQ(game.wallet(CurrencyTypes::Flag), 7);
    EXPECT_EQ(ground.TotalLevelCurrenciesCount(), 2);
    EXPECT_FALSE(ground.HasRemainingPremiumRewards());
}

namespace {
// Simulates another feature that shows pickups as a tin with a flag, and handles taps on them.
struct Meddler : LivingObject {
    int taps = 0;
    Meddler() {
        on([](const RequestLevelObjectVisualsEvent&) {
            publish(RequestedLevelObjectVisualsEvent{3, "levels/pickups/TinPrice", DisplayType::Base});
            publish(RequestedLevelObjectVisualsEvent{4, " ", DisplayType::Additive});
            publish(RequestedLevelObjectVisualsEvent{5, "levels/pickups/Flag", DisplayType::Additive});
        });
        on([this](const RequestLevelObjectInteractionEvent&) {
            publish(RequestedLevelObjectInteractionEvent{1, callback([this] { ++taps; })});
        });
    }
};
}  // namespace

TEST(Pickups, OthersMayChangeTheirLookAndTheirTap) {
    SmallQuarry game;
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Gem, 5, {3, 2}});
    const auto looks = [&] {
        std::string names;
        for (const SceneObject* look : currencyAt(game, {3, 2})->Model->object().child("Art")->children())
            names += look->name + " ";
        return names;
    };
    EXPECT_EQ(looks(), "Gem ");
    const Meddler meddler;
    publish(RefreshLevelObjectEvent{{3, 2}});
    EXPECT_EQ(looks(), "Flag TinPrice ");
    game.tap({3, 2});
    EXPECT_EQ(meddler.taps, 1);
    EXPECT_TRUE(currencyAt(game, {3, 2}));
}

TEST(Pickups, TreatBoxesOfOldSavesBecomeKindsThatExist) {
    SmallQuarry game;
    auto& saved = game.account().MainCampaignData->CurrentLevelState->LevelTreatBoxData->LevelTreatBoxDataList;
    saved.emplace_back(SpawnedLevelTreatBoxData{0, TreatBoxStatTypes::TreatBoxAllFactoryIncome, {1, 1}});
    saved.emplace_back(SpawnedLevelTreatBoxData{1, TreatBoxStatTypes::TreatBoxFactorySpeed, {2, 1}});
    saved.emplace_back(SpawnedLevelTreatBoxData{2, TreatBoxStatTypes::TreatBoxWorkerCostReduction, {3, 1}});
    game.restart();
    const auto& boxes = game.service<LevelTreatBoxFactory>();
    EXPECT_EQ(boxes.WithId(0)->StatType(), ObstacleRewardTypes::TreatBoxB);
    EXPECT_EQ(boxes.WithId(2)->StatType(), ObstacleRewardTypes::TreatBoxC);
    EXPECT_NO_THROW(game.service<TreatBoxService>().GetStatType(boxes.WithId(1)->StatType()));
}

TEST(Pickups, TheGoldenShovelTurnsGoldIntoALegendaryChest) {
    SmallQuarry game({.level = 3});
    for (const CardInstance* card : game.service<CardService>().GetAllCards()) {
        if (card->CardStatType() == CardStatTypes::GlobalChanceOfLegendaryChestFromBasicObstacles)
            publish(GrantCardsEvent{{{card->CardID(), 1}}});
    }
    const int threshold = game.service<CardService>().CalculateObstaclesThresholdForGoldenShovel();
    double& count = game.account().MainCampaignData->TotalDestroyedBaseObstacles;
    count = threshold - 1;
    game.dig(game.Plain);
    const auto* chest = game.service<LevelChestFactory>().At(game.Plain);
    ASSERT_TRUE(chest);
    EXPECT_EQ(chest->ChestType(), ChestTypes::Legendary);
    EXPECT_EQ(chest->StateData->LevelProgression, 2);
    EXPECT_EQ(count, 0);

    count = threshold;
    game.dig(game.SecondPlain);
    EXPECT_TRUE(currencyAt(game, game.SecondPlain)) << "gems stay gems";
    EXPECT_EQ(count, threshold + 1);
}

TEST(Pickups, TheLampDoublesGems) {
    const auto gemsFound = [](double chance) {
        SmallQuarry game;
        Asset<CardData>("GameData/rewards/cards/LampCard")->StatValueDefinition = {{chance}};
        publish(GrantCardsEvent{.AllCardsToGrant = {{"LampCard", 1}}});
        const auto& dropped = game.record<SpawnLevelCurrencyEvent>();
        game.dig(game.Gems);
        return dropped.at(0).Amount;
    };
    const double plain = gemsFound(0);
    EXPECT_GT(plain, 0);
    EXPECT_EQ(gemsFound(1), 2 * plain);
}
