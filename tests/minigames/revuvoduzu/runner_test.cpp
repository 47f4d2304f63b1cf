#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "analytics/api/MiniGameAnalyticsEvent.h"
#include "app/api/GameModeMessages.h"
#include "core/config/ConfigService.h"
#include "core/time/ITimeService.h"
#include "engine/canvas/group.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "engine/platform/events.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_copies.h"
#include "engine/world/world_view.h"
#include "minigames/GlobalRewardedMiniGameSettings.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/api/RevUvoduzuMessages.h"
#include "minigames/mini_game_player.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"
#include "minigames/revuvoduzu/runner_player.h"
#include "minigames/revuvoduzu/track/RevUvoduzuTile.h"
#include "minigames/revuvoduzu/track/RevUvoduzuTrackTriggers.h"
#include "rewards/api/RewardResults.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "support/allocations.h"

namespace {
constexpr PanelID runHud = TollmarkPanelIds::MINIGAME_REVUVODUZU_HUD;

std::string tileOf(const char* kind, const std::string& fields = "") {
    return format(R"({{"type": "RevUvoduzuLevelTileSettings_{}"{}{}}})", kind, fields.empty() ? "" : ", ", fields);
}
std::string enemiesOf(int count) { return tileOf("JubbleGroup", format(R"("JubbleCount": {})", count)); }
std::string gateOf(const char* size, const char* left, int leftValue, const char* right, int rightValue) {
    return tileOf("Gate", format(R"("TileSize": "{}", "DebugParameters": {{"leftOperator": "{}", "leftValue": {},
                                    "rightOperator": "{}", "rightValue": {}}})",
                                 size, left, leftValue, right, rightValue));
}
std::string trackOf(const std::vector<std::string>& tiles,
                    const char* manager = "minigames/revuvoduzu/RunnerManagerGentle") {
    std::string list;
    for (const std::string& tile : tiles) list += tile + ", ";
    return format(
        R"({{"type": "RevUvoduzuSettings", "MiniGameManager": "{}", "RewardProfile": "GameData/minigames/profiles/TrackPrizes1",
                      "LevelTiles": [{}, {}{}]}})",
        manager, tileOf("Start"), list, tileOf("End"));
}

TEST(Runner, TheBestWayThroughEachTrackWinsAllPrizesWithRoomForASlip) {
    Driver game;
    game.frameSeconds = 1. / 30;
    const auto& reports = game.record<MiniGameAnalyticsEvent>();
    const std::vector<std::string> tracks = miniGamesIn("minigames/tracks/");
    for (const std::string& track : tracks) {
        enterMiniGame(game, track);
        const std::string name = waitForTrack(game).Track().name();
        runTheBestWay(game, name);
        EXPECT_GE(currentRun()->TotalPoints, 1.1 * currentRun()->Track().RewardProfile->Rewards.back().PointsNeeded)
            << name;
        game.wait(1.5);
        game.picture(name + "_won");
    }
    ASSERT_EQ(reports.size(), tracks.size());
    EXPECT_EQ(reports[0].Summary["RevUvoduzuGates"].asText(), "+4:x3:+10:x2:+10:x2:+5:+20:");
}

TEST(Runner, AnySteeringEndsInTheChestOrBeginsAgain) {
    Driver game;
    game.frameSeconds = 0.1;
    std::mt19937 random(3);
    const auto& deaths = game.record<RevUvoduzu::MCTriggerDeathEvent>();
    for (const std::string& track : miniGamesIn("minigames/tracks/")) {
        enterMiniGame(game, track);
        const RevUvoduzuMinigameManager& run = waitForTrack(game);
        const size_t before = deaths.size();
        float x = 0;
        for (int frame = 0; !run.GameEnded() && deaths.size() == before; ++frame) {
            ASSERT_LT(frame, 600) << track;
            if (frame % 7 == 0) x = float(random() % 61) / 10 - 3;
            steerTo(game, x);
        }
        Pointer::current().release();
        if (run.GameEnded()) {
            EXPECT_GE(run.TotalPoints, run.Track().RewardProfile->Rewards[1].PointsNeeded) << track;
        } else {
            EXPECT_FALSE(track.ends_with("/Track1") || track.ends_with("/Track2")) << "nobody dies on the first two";
            game.waitUntilGone(runHud);
            EXPECT_EQ(waitForTrack(game).Player().UnitCount(), 1);
        }
    }
}

TEST(Runner, GatesFightsAndObstaclesLeaveSoMany) {
    const std::string gumballs = tileOf("CustomTemplate", R"("Template": "minigames/revuvoduzu/tiles/TrackGumballs")"),
                      empty = tileOf("Empty");
    const std::string walled = gateOf("QuarterWithWall", "Add", 100, "Add", 1);
    const std::string uneven = tileOf("Gate", R"("GateRatio": 0.8, "DebugParameters": {
        "leftOperator": "Add", "leftValue": 7, "rightOperator": "Add", "rightValue": 50, "removeRightGate": true})");
    const struct {
        int crowd;
        std::vector<std::string> tiles;
        int left;
        // Where the finger steers: to `x` at first, and to `xLater` from the middle of the first gate's wall onwards.
        float x = 0, xLater = x;
    } cases[] = {
        {20, {enemiesOf(8)}, 12, 3},
        {5, {enemiesOf(10)}, 1},
        {1500, {enemiesOf(10)}, 1490},
        {600, {gateOf("Full", "Add", 1, "Multiply", 2)}, 1200},
        {10, {gateOf("Full", "Divide", 3, "Add", 1)}, 3, -2},
        {5000, {gateOf("Full", "Add", 1, "Divide", 2)}, 2500},
        {5, {gateOf("Full", "Add", 1, "Subtract", 9)}, 1},
        // The leader survives the fight, so the gate doubles 101 units instead of 100.
        {400, {enemiesOf(300), gateOf("Quarter", "Multiply", 2, "Multiply", 2)}, 202},
        {1, {walled, walled, walled}, 4, 2, -3},
        {400, {gumballs}, 375},
        {1, {uneven}, 8, 1},
        {1, {uneven}, 1, 3},
    };
    Player player;
    for (int i = 0; const auto& each : cases) {
        std::vector<std::string> tiles = each.tiles;
        tiles.push_back(empty);
        player.content[format("minigames/Case{}.json", i++)] = trackOf(tiles);
    }
    Driver game(player);
    const auto& arrivals = game.record<MCWumblesEnterChestSFXEvent>();
    for (size_t i = 0; const auto& each : cases) {
        enterMiniGame(game, format("minigames/Case{}", i));
        RevUvoduzuPlayer& crowd = waitForTrack(game).Player();
        crowd.AddNewUnits(each.crowd - 1, false);
        for (int frame = 0; arrivals.size() == i && frame < 400; ++frame)
            steerTo(game, crowd.object().position().z < 18 ? each.x : each.xLater);
        Pointer::current().release();
        EXPECT_EQ(crowd.UnitCount(), each.left) << "case " << i;
        ASSERT_EQ(arrivals.size(), ++i);
        if (each.left != 2500) continue;
        game.waitUntil("the chest opens", [] { return currentRun()->GameEnded(); });
        EXPECT_EQ(currentRun()->TotalPoints, 1023);
    }
}

// In a frame of a third of a second, the crowd moves so far that it could skip a gate without touching it.
TEST(Runner, NothingIsLeaptOverInLongFrames) {
    const std::string more = gateOf("Full", "Add", 2, "Add", 2),
                      twice = gateOf("Quarter", "Multiply", 2, "Multiply", 2);
    Driver game({.content = {{"minigames/Short.json", trackOf({more, twice})}}});
    for (int delay = 0; delay < 8; ++delay) {
        enterMiniGame(game, "minigames/Short");
        RevUvoduzuMinigameManager& run = waitForTrack(game);
        for (int i = 0; i < delay; ++i) game.frame();
        game.frameSeconds = 1. / 3;
        game.waitUntil("the chest", [&] { return run.GameEnded(); }, 30);
        EXPECT_EQ(run.TotalPoints, 6) << delay;
        game.frameSeconds = 0.05;
        game.backToLevel();
    }
}

TEST(Runner, WhoRunsStraightAtAWallPassesBesideIt) {
    Driver game({.content = {{"minigames/Walled.json", trackOf({gateOf("QuarterWithWall", "Add", 1, "Add", 1)})}}});
    enterMiniGame(game, "minigames/Walled");
    const RevUvoduzuPlayer& crowd = waitForTrack(game).Player();
    float aside = 0;
    while (crowd.UnitCount() == 1 && !crowd.IsMovementPaused()) game.frame();
    for (int frame = 0; frame < 60 && !crowd.IsMovementPaused(); ++frame) {
        aside = std::max(aside, std::abs(crowd.object().position().x));
        game.frame();
    }
    EXPECT_GT(aside, 0.4f);
}

TEST(Runner, ALollipopTakesTheLeaderLast) {
    const std::string spinner = tileOf("CustomTemplate", R"("Template": "minigames/revuvoduzu/tiles/TrackSpinner")"),
                      empty = tileOf("Empty");
    Driver game(
        {.content = {{"minigames/Spin.json", trackOf({spinner, empty}, "minigames/revuvoduzu/RunnerManager")}}});
    enterMiniGame(game, "minigames/Spin");
    RevUvoduzuPlayer& crowd = waitForTrack(game).Player();
    const SceneObject& lollipop = currentRun()->object().getBelow<RevUvoduzuObstacle>()->object();
    crowd.AddNewUnits(7, false);
    while (crowd.UnitCount() > 1 && !crowd.IsMovementPaused()) {
        ASSERT_NE(crowd.Formation().UnitIn(0), CrowdFormation::None);
        steerTo(game, lollipop.position().x);
    }
    Pointer::current().release();
    EXPECT_LT(crowd.UnitCount(), 8);
}

TEST(Runner, ALollipopNeverHasEnoughAndTheRanksCloseAfterAFight) {
    const std::string spinner = tileOf("CustomTemplate", R"("Template": "minigames/revuvoduzu/tiles/TrackSpinner")"),
                      empty = tileOf("Empty");
    Driver game({.content = {{"minigames/Spin.json",
                              trackOf({spinner, empty, enemiesOf(8), empty}, "minigames/revuvoduzu/RunnerManager")}}});
    enterMiniGame(game, "minigames/Spin");
    RevUvoduzuPlayer& crowd = waitForTrack(game).Player();
    const SceneObject& lollipop = currentRun()->object().getBelow<RevUvoduzuObstacle>()->object();
    crowd.AddNewUnits(99, false);
    while (!crowd.IsFighting()) {
        game.frame();
        ASSERT_NE(crowd.Formation().UnitIn(0), CrowdFormation::None) << "the crowd runs on without its leader";
    }
    EXPECT_LT(crowd.UnitCount(), 90);
    EXPECT_TRUE(lollipop.active());
    game.waitUntil("its end", [&] { return !crowd.IsFighting(); });
    for (int slot = 0; slot < crowd.UnitCount(); ++slot)
        EXPECT_NE(crowd.Formation().UnitIn(slot), CrowdFormation::None);
}

// This track uses the normal manager. With RunnerManagerGentle, the leader would survive the fight, and one more unit
// would be left.
TEST(Runner, AGateThatIsMetInAFightWaitsForItsEnd) {
    const std::string track =
        trackOf({enemiesOf(8), gateOf("Full", "Multiply", 2, "Multiply", 2)}, "minigames/revuvoduzu/RunnerManager");
    Driver game({.content = {{"minigames/Close.json", track}}});
    enterMiniGame(game, "minigames/Close");
    RevUvoduzuPlayer& crowd = waitForTrack(game).Player();
    RevUvoduzuGate& gate = *currentRun()->object().getBelow<RevUvoduzuGate>();
    crowd.AddNewUnits(19, false);
    game.waitUntil("the fight", [&] { return crowd.IsFighting(); });
    gate.object().setPosition(crowd.object().position());
    game.wait(0.2);
    ASSERT_TRUE(gate.Triggered());
    game.waitUntil("its end", [&] { return !crowd.IsFighting(); });
    game.frame();
    EXPECT_EQ(crowd.UnitCount(), (20 - 8) * 2);
}

TEST(Runner, AFullCrowdIsDrawnSteeredAndFollowedWithoutAllocating) {
    Driver game({.content = {{"minigames/Long.json", trackOf(std::vector(6, tileOf("Empty")))}}});
    enterMiniGame(game, "minigames/Long");
    RevUvoduzuPlayer& crowd = waitForTrack(game).Player();
    const WorldView& camera = *currentRun()->object().getBelow<WorldView>();
    const float height = camera.toScreen(crowd.object().position()).y;
    crowd.AddNewUnits(2000, false);
    for (int frame = 0; frame < 60; ++frame) steerTo(game, 2);
    game.picture("FullCrowd");
    size_t drawn = 0;
    for (const ModelCopies* copies : crowd.object().allBelow<ModelCopies>()) {
        if (copies->object().name.starts_with("Rank") || copies->object().name.starts_with("Inner"))
            drawn += copies->count();
    }
    EXPECT_EQ(drawn, 1022u) << "and the leader";

    Pointer::current().release();
    game.frame();
    Pointer::current().press({100, 500});
    game.wait(0.5);
    EXPECT_NEAR(crowd.object().position().x, 2, 0.05) << "a new touch holds it where it is";

    const long before = allocations();
    for (int frame = 0; frame < 60; ++frame) {
        Pointer::current().move({100 + float(frame % 20), 500});
        game.frame();
    }
    if (recyclesMemory()) EXPECT_EQ(allocations(), before);
    EXPECT_NEAR(camera.toScreen(crowd.object().position()).y, height, 1);
    Pointer::current().release();
}

TEST(Runner, AWideWindowAsksTheFingerForNoLongerWay) {
    Driver game({.content = {{"minigames/Long.json", trackOf(std::vector(6, tileOf("Empty")))}}});
    enterMiniGame(game, "minigames/Long");
    const SceneObject& crowd = waitForTrack(game).Player().object();
    for (const float width : {810, 1920, 2560}) {
        Screen::current().resize({width, 1080});
        const float before = crowd.position().x;
        Pointer::current().press({width / 2, 300});
        game.frame();
        Pointer::current().move({width / 2 + 90, 300});
        game.wait(0.8);
        EXPECT_NEAR(crowd.position().x, before + 1, 0.1) << width;
        Pointer::current().release();
        game.frame();
    }
}

TEST(Runner, TheChestSwellsInCloseUpAndShowsTheCardsWon) {
    Driver game;
    enterMiniGame(game, "minigames/tracks/Track1");
    RevUvoduzuMinigameManager& run = waitForTrack(game);
    const WorldView& camera = *run.object().getBelow<WorldView>();
    SceneObject& chest = *run.object().getBelow<RevUvoduzuTile_End>()->object().child("Chest");
    const float halfHeight = camera.halfHeight, size = chest.localScale().x;
    run.Player().AddNewUnits(49, false);
    skipToTheChest();
    game.waitUntil("the chest opens", [&] { return run.GameEnded(); });
    game.wait(1);
    EXPECT_EQ(run.TotalPoints, 50);
    EXPECT_LT(camera.halfHeight, 0.8f * halfHeight);
    EXPECT_NEAR(chest.localScale().x, 1.15f * size, 0.02);
    EXPECT_TRUE(chest.child("Cards/First")->activeInHierarchy());
    EXPECT_FALSE(chest.child("Cards/Second")->activeInHierarchy());

    run.RestoreCamera(0.5);
    game.wait(0.6);
    EXPECT_EQ(camera.halfHeight, halfHeight);
}

TEST(Runner, APauseEndsWithTheRunHoweverThatEnds) {
    const std::function<void()> ends[] = {[] { publish(MCTriggerEndGameEvent()); },
                                          [] { currentRun()->Player().RemoveFurthestUnits(1); },
                                          [] { publish(LoadMiningGameEvent()); }};
    Driver game;
    for (const auto& end : ends) {
        enterMiniGame(game, "minigames/tracks/Track3");
        const SceneObject& crowd = waitForTrack(game).Player().object();
        game.tap(runHud, "Pause");
        const Vec3 place = crowd.position();
        const DateTime pausedAt = game.service<ITimeService>().Now();
        game.wait(1);
        EXPECT_EQ(crowd.position(), place);
        EXPECT_NEAR((game.service<ITimeService>().Now() - pausedAt).TotalSeconds(), 1, 0.1) << "only the run waits";
        EXPECT_TRUE(game.sees(runHud, "Paused"));
        end();
        game.frame();
        EXPECT_EQ(Game::current().timeScale, 1);
        EXPECT_FALSE(game.sees(runHud, "Pause"));
        game.backToLevel();
    }
}

TEST(Runner, CountsDownOnceMoreWhenTheWindowComesBack) {
    Driver game;
    enterMiniGame(game, "minigames/tracks/Track3");
    const SceneObject& crowd = waitForTrack(game).Player().object();
    game.wait(0.5);
    game.pause(TimeSpan::FromSeconds(5));
    const Vec3 place = crowd.position();
    game.wait(2);
    EXPECT_EQ(crowd.position(), place);
    game.tap(runHud, "Pause");  // this also pauses the countdown
    const std::string count = game.text(runHud, "CountDown/Count");
    game.wait(3);
    EXPECT_EQ(game.text(runHud, "CountDown/Count"), count);
    EXPECT_EQ(crowd.position(), place);
    game.tap(runHud, "Pause");
    game.wait(2.5);
    EXPECT_NE(crowd.position(), place);
}

// Without the focus, the game may still be visible and continues to run frames, but the crowd must wait.
TEST(Runner, WaitsWhileAnotherWindowHasTheFocus) {
    Driver game;
    enterMiniGame(game, "minigames/tracks/Track3");
    const SceneObject& crowd = waitForTrack(game).Player().object();
    game.wait(0.5);
    for (const bool isMinimised : {false, true}) {
        publish(ProgramFocused{false});
        const Vec3 place = crowd.position();
        game.wait(6);
        if (isMinimised) game.pause(TimeSpan::FromSeconds(5));
        publish(ProgramFocused{true});
        game.wait(2);
        EXPECT_EQ(crowd.position(), place);
        EXPECT_NE(game.text(runHud, "CountDown/Count"), "");
        game.wait(2.5);
        EXPECT_NE(crowd.position(), place);
    }
}

TEST(Runner, CountsDownNoMoreOnceItsPrizesAreShown) {
    Driver game;
    enterMiniGame(game, "minigames/tracks/Track1");
    waitForTrack(game);
    skipToTheChest();
    game.waitUntil("the end", [&] { return game.sees(runHud, "Continue"); });
    game.tap(runHud, "Continue");
    game.waitFor(TollmarkPanelIds::POPUP_MULTIREWARDS);
    for (const bool hasFocus : {false, true}) {
        publish(ProgramFocused{hasFocus});
        game.frame();
        EXPECT_EQ(Game::current().timeScale, 1);
    }
}

TEST(Runner, WhoeverClosesTheWindowDuringTheJumpIntoTheChestHasAllOfIt) {
    Driver game;
    const double before = game.wallet(CurrencyTypes::Elixir);
    enterMiniGame(game, "minigames/tracks/Track1");
    const RevUvoduzuPlayer& crowd = waitForTrack(game).Player();
    currentRun()->Player().AddNewUnits(99, false);
    double worth = 0;
    for (const JDReward& each : currentRun()->Track().RewardProfile->GetAllReward(100))
        worth += currentRun()->PrizeOf(*each.Reward).Elixir;
    skipToTheChest();
    game.waitUntil("the first are in it", [&] { return crowd.UnitCount() < 100; });
    game.restart();
    game.backToLevel();
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), before + worth);
}

TEST(Runner, NothingCountsDownBehindAPause) {
    Driver game;
    enterMiniGame(game, "minigames/tracks/Track3");
    const SceneObject& crowd = waitForTrack(game).Player().object();
    game.wait(0.5);
    game.tap(runHud, "Pause");
    game.pause(TimeSpan::FromSeconds(5));
    const Vec3 place = crowd.position();
    game.wait(1);
    EXPECT_TRUE(game.sees(runHud, "Paused"));
    EXPECT_EQ(game.find(runHud, "CountDown").get<CanvasGroup>()->alpha(), 0);
    game.tap(runHud, "Pause");
    game.wait(0.5);
    EXPECT_NE(crowd.position(), place);
}

TEST(Runner, TheHandShowsInTheFirstRunAndToWhoeverDoesNothing) {
    Driver game;
    enterMiniGame(game, "minigames/tracks/Track1");
    waitForTrack(game);
    game.picture("RunnerHand");
    EXPECT_TRUE(game.sees(runHud, "Hand"));
    for (int i = 0; i < 3; ++i) steerTo(game, 1);
    EXPECT_FALSE(game.sees(runHud, "Hand"));
    Pointer::current().release();
    game.wait(4.8);
    EXPECT_FALSE(game.sees(runHud, "Hand"));
    game.wait(0.4);
    EXPECT_TRUE(game.sees(runHud, "Hand"));

    enterMiniGame(game, "minigames/tracks/Track1");
    waitForTrack(game);
    EXPECT_FALSE(game.sees(runHud, "Hand"));
}

// The player gets two more tries. The third death ends the game, which then pays as much as quitting would have paid,
// and shows what was won at the last gate.
TEST(Runner, TheThirdDeathEndsTheGameAndPaysWhatIsOwed) {
    for (const bool isKilled : {false, true}) {
        Driver game;
        const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
        const double before = game.wallet(CurrencyTypes::Elixir);
        const auto bone = MakeResults<ChestRewardResults>(std::make_shared<RewardChest>(ChestTypes::Golden));
        bone->ChestType = ChestTypes::Golden;
        publish(LoadMiniGameEvent{
            {.BaseMiniGameSettings = Asset<BaseMiniGameSettings>("minigames/tracks/Track3"), .WonAtLastGate = {bone}}});
        for (int deaths = 0; deaths < 2; ++deaths) {
            waitForTrack(game).Player().RemoveFurthestUnits(1);
            game.wait(0.5);
            game.picture("OnceMore");
            EXPECT_TRUE(game.sees(runHud, "OnceMore"));
            EXPECT_TRUE(game.sees(runHud, "WhyLost"));
            game.waitUntilGone(runHud);
        }
        RevUvoduzuMinigameManager& run = waitForTrack(game);
        EXPECT_FALSE(game.sees(runHud, "OnceMore"));
        EXPECT_FALSE(game.sees(runHud, "WhyLost"));
        if (isKilled) {
            game.kill();
            game.start();
        } else {
            run.Player().RemoveFurthestUnits(1);
            game.waitUntil("the end", [&] { return run.GameEnded(); });
            game.wait(3);
            game.picture("GoodTry");
            EXPECT_TRUE(game.sees(runHud, "Lost"));
            EXPECT_TRUE(game.sees(runHud, "WhyLost"));
            EXPECT_EQ(game.text(runHud, "Elixir/Amount"), "10");
            EXPECT_EQ(game.text(runHud, "Cards/Amount"), "8");
            game.tap(runHud, "Continue");
            ASSERT_EQ(screens.size(), 1u);
            EXPECT_EQ(std::ranges::count(screens[0].AllResults, bone), 1);
        }
        game.backToLevel();
        EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), before + 10);
    }
}

TEST(Runner, TheAnalysisKeepsToItsLaneBehindAWall) {
    const std::string walled = gateOf("QuarterWithWall", "Multiply", 2, "Add", 5);
    Driver game({.content = {{"minigames/Lanes.json", trackOf({walled, walled, enemiesOf(10)})}}});
    const RevUvoduzuSettings& track = *Asset<RevUvoduzuSettings>("minigames/Lanes");
    std::string sizes;
    for (const auto& layer : track.GetPossiblePaths(3)) {
        for (const auto& node : layer) sizes += format("{} ", node.num);
        sizes += "| ";
    }
    EXPECT_EQ(sizes, "1 | 6 2 | 11 4 | 1 1 | ");
    int least, most, deaths, ways;
    track.TryGetGateOrdinalThroughIndex(2, least, most, deaths, ways);
    EXPECT_EQ(std::tuple(least, most, ways), std::tuple(4, 11, 2));
}

TEST(Runner, MistakesInATrackAreNamed) {
    Driver game(
        {.content = {
             {"minigames/Bad.json", trackOf({gateOf("Full", "Divide", 0, "Add", 1), enemiesOf(1024)})},
             {"minigames/Endless.json",
              R"({"type": "RevUvoduzuSettings", "MiniGameManager": "minigames/revuvoduzu/RunnerManager", "RewardProfile": "GameData/minigames/profiles/TrackPrizes1"})"},
             {"minigames/NoTiles.json", R"({"type": "RevUvoduzuGlobalSettings"})"},
             {"minigames/Flat.json",
              R"({"use": "minigames/revuvoduzu/tiles/TrackEmptyFull", "children": [{"name": "EndNode", "at": [0, 0, 0]}]})"},
             {"minigames/Cube.json", R"({"components": {"Collider": {}, "RevUvoduzuObstacle": {}}})"}}});
    game.expectError("must begin with a start and finish with an end");
    game.expectError("there is no prefab for");
    game.expectError("no MiddleVisualTemplates");
    game.expectError("has no length");
    game.expectError("is no sphere");
    Asset<RevUvoduzuSettings>("minigames/Endless").get();
    Asset<RevUvoduzuGlobalSettings>("minigames/NoTiles").get();
    Scope scope("Samples");
    for (const char* sample : {"minigames/Flat", "minigames/Cube"}) spawn(sample, scope);
    game.expectError("a gate has a value below 1");
    game.expectError("1024 enemies is too large");
    Asset<RevUvoduzuSettings>("minigames/Bad").get();
}
}  // namespace
