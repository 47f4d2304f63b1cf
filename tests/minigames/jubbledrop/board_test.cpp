#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "engine/physics/rigid_body.h"
#include "minigames/api/JubbleDropMessages.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/jubbledrop/scenery/JDBackground.h"
#include "minigames/jubbledrop/scenery/JDBridge.h"
#include "minigames/mini_game_player.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/cards/CardService.h"
#include "ui/widgets/FillBar.h"

namespace {
constexpr PanelID boardHud = TollmarkPanelIds::MINIGAME_JUBBLEDROP_HUD;

struct BoardPlay {
    int points = 0;
    size_t mostCoins = 0;
};

BoardPlay playBoard(Driver& game, const std::string& address, double frameSeconds, const std::function<float()>& aim) {
    game.frameSeconds = 0.1;
    enterMiniGame(game, address);
    JDManager& board = waitForBoard(game);
    game.frameSeconds = frameSeconds;
    BoardPlay play;
    bool hasLeft = false;
    game.waitUntil(
        "the end",
        [&] {
            holdCartAt(aim());
            play.mostCoins = std::max(play.mostCoins, board.AllBalls().size());
            for (const Ref<JDBall>& ball : board.AllBalls()) {
                const Vec3 at = ball ? ball->object().position() : Vec3{0, 1, 0};
                hasLeft |= !(std::abs(at.x) < 6 && at.y > 0 && at.y < 20 && at.z == 0);
            }
            return board.GameEnded();
        },
        60);
    Pointer::current().release();
    EXPECT_FALSE(hasLeft);
    EXPECT_TRUE(board.AllBalls().empty()) << "coins were stuck";
    play.points = board.TotalPoints;
    return play;
}

TEST(EveryBoard, PaysAllToWhoFollowsItsGatesAndTwoThirdsToWhoHoldsStill) {
    Driver game;
    for (const std::string& board : miniGamesIn("minigames/boards/")) {
        SCOPED_TRACE(board);
        const int all = Asset<JubbleDropSettings>(board)->RewardProfile->Rewards.back().PointsNeeded;
        for (const double frameSeconds : {1. / 60, 0.1}) {
            const BoardPlay play = playBoard(game, board, frameSeconds, [&, aim = followTheGates()]() mutable {
                if (currentBoard()->BallsRemaining == 14) game.picture(currentBoard()->GameSettings().name());
                return aim();
            });
            EXPECT_GE(play.points, all);
            EXPECT_LE(play.mostCoins, 200u) << "cards add half as many again";
        }
        for (float x = -5; x <= 5; x += 1.25f) {
            const BoardPlay play = playBoard(game, board, 0.1, [x] { return x; });
            EXPECT_LE(play.points, all * 2 / 3) << "at " << x;
        }
    }
}

TEST(DropBoard, AStuckCoinHoldsNobodyUpAndPaysNothingLater) {
    Driver game;
    enterMiniGame(game, "minigames/boards/Board1");
    JDManager& board = waitForBoard(game);
    board.BallsRemaining = 0;
    const Ref<JDBall> stuck = &board.SpawnBall({0, 10, 0}, {}, 1);
    game.waitUntil("the end", [&] {
        if (stuck) stuck->object().setPosition({0, 10, 0});
        return board.GameEnded();
    });
    ASSERT_TRUE(stuck);
    const auto& owed = game.account().MainCampaignData->CurrentLevelState->MissingRewardsFromMiniGame;
    EXPECT_TRUE(owed.empty());
    for (int i = 0; i < 500; ++i) board.AddPoints(*stuck);
    board.AddRewardCollected(*board.GameSettings().RewardProfile->Rewards[0].Reward, {});
    EXPECT_TRUE(owed.empty()) << "the next level would pay it all again";
}

// Returns the content file of a small board that contains only these gates.
ContentTexts tinyBoard(std::string_view gates) {
    return {
        {"minigames/boards/Tiny.json",
         format(
             R"({{"type": "JubbleDropSettings", "MiniGameManager": "minigames/jubbledrop/DropManager", "AllVisuals": "minigames/jubbledrop/DropVisuals",
                 "Background": "minigames/jubbledrop/DropScenery", "RewardProfile": "GameData/minigames/profiles/BoardPrizes4", {}}})",
             gates)}};
}

struct GateCase {
    const char *name, *gates;
    int coins, points;
    // A miss is a coin that touches a gate without any effect. There may be more than `leastMisses`, because copies
    // that spawn inside a gate also miss that gate.
    size_t breaks = 0, leastMisses = 0, left = 0;
};
#define WIDE(y) R"({"Position": [0, )" #y R"(, 0], "GateSize": "SixByOne")"
#define MOVING R"({"Position": [-5, 12, 0], "IsMovableGate": true, "MoveEndPosition": [5, 0], )"
const GateCase gateCases[] = {
    {"TwoMultipliers", R"("AllMultiplierGates": [)" WIDE(14) "}," WIDE(9) "}]", 1, 9},
    {"Eater", R"("AllDestroyedGates": [)" WIDE(14) "}]", 5, 3, 1},
    {"GiantsStayGiants",
     R"("AllGiantGates": [)" WIDE(14) "}," WIDE(5) R"(}], "AllMultiplierGates": [)" WIDE(10) R"(, "Multiplier": 2}])",
     1, 6, 0, 2},
    // The launch pad throws the coin up. The coin misses the multiplier on its way up and on its way down, and then the
    // pad: three misses.
    {"Pad", R"("AllMultiplierGates": [)" WIDE(9) R"(, "Multiplier": 1}], "AllLaunchPadGates": [)" WIDE(5) "}]", 1, 1, 0,
     3},
    {"LockBreaks", R"("AllLockedGates": [)" WIDE(8) R"(, "UnlockRequirement": 6}], "AllGiantGates": [)" WIDE(14) "}]",
     2, 6, 1},
    {"LockHolds", R"("AllLockedGates": [)" WIDE(8) R"(, "UnlockRequirement": 3}])", 2, 0, 0, 0, 2},
    {"LockWeighsTheHeap",
     R"("AllLockedGates": [{"Position": [0, 8, 0], "UnlockRequirement": 12}], "AllWallS": [
        {"Position": [-1, 13, 0], "GateSize": "FiveByOne"}, {"Position": [1, 13, 0], "GateSize": "FiveByOne"}])",
     12, 12, 1},
    {"CoveredGateActsOnTheFirstCoin", R"("AllMultiplierGates": [)" WIDE(12) R"(, "IsMysteryGate": true}])", 2, 6},
    {"MovingGateIsThere", R"("AllMultiplierGates": [)" MOVING R"("MovableSpeed": 0.05, "MovableStartingValue": 7}])", 1,
     3},
    {"MovingGateHasLeft", R"("AllMultiplierGates": [)" MOVING R"("MovableSpeed": 0.6, "MovableStartingValue": 1}])", 1,
     1},
    {"NoCoinStaysOnATip", R"("AllWallS": [{"Position": [0, 12, 0]}])", 1, 1},
    {"WallLeadsPastAGate",
     R"("AllWallS": [{"Position": [0.8, 14, 0], "GateSize": "TwoByOne", "WallType": "DiagonalWall_R"}],
        "AllDestroyedGates": [{"Position": [-2, 9, 0], "GateSize": "FourByOne"}])",
     2, 2},
};
#undef WIDE
#undef MOVING

struct EachGate : testing::TestWithParam<GateCase> {};
INSTANTIATE_TEST_SUITE_P(DropBoard, EachGate, testing::ValuesIn(gateCases), [](auto& each) { return each.param.name; });

TEST_P(EachGate, DoesItsWork) {
    Driver game({.content = tinyBoard(GetParam().gates)});
    const auto& breaks = game.record<JDGateBreakSFXEvent>();
    const auto& misses = game.record<JDCoinMissSFXEvent>();
    game.frameSeconds = 0.1;
    enterMiniGame(game, "minigames/boards/Tiny");
    JDManager& board = waitForBoard(game);
    board.BallsRemaining = GetParam().coins;
    pourAllAt(game, 0);
    EXPECT_EQ(board.TotalPoints, GetParam().points);
    EXPECT_EQ(breaks.size(), GetParam().breaks);
    EXPECT_GE(misses.size(), GetParam().leastMisses);
    EXPECT_EQ(board.AllBalls().size(), GetParam().left);
}

TEST(DropBoard, TheCartPoursOnlyWhereItStandsAndTheHandRemindsAnIdlePlayer) {
    Driver game({.content = tinyBoard(R"("AllWallS": [])")});
    enterMiniGame(game, "minigames/boards/Tiny");
    game.waitFor(boardHud);
    game.tapScreen({200, 900}, 1);
    EXPECT_TRUE(currentBoard()->AllBalls().empty()) << "it still counts down";
    EXPECT_FALSE(game.sees(boardHud, "Hand"));
    JDManager& board = waitForBoard(game);
    game.wait(1);
    game.picture("BoardHand");
    EXPECT_TRUE(game.sees(boardHud, "Hand")) << "the first game";

    const int coins = board.BallsRemaining;
    for (int frame = 0; frame < 20; ++frame) {
        holdCartAt(frame % 2 ? -9 : 9);
        game.frame();
    }
    EXPECT_EQ(board.BallsRemaining, coins);
    EXPECT_FALSE(game.sees(boardHud, "Hand"));
    game.wait(0.3);
    ASSERT_FALSE(board.AllBalls().empty());
    EXPECT_NEAR(board.AllBalls()[0]->object().position().x, -5.1, 0.01);
    Pointer::current().release();
    game.wait(4.8);
    EXPECT_FALSE(game.sees(boardHud, "Hand"));
    game.wait(0.4);
    EXPECT_TRUE(game.sees(boardHud, "Hand"));

    enterMiniGame(game, "minigames/boards/Tiny");
    waitForBoard(game);
    EXPECT_FALSE(game.sees(boardHud, "Hand")) << "the second game";
    EXPECT_EQ(game.text(boardHud, "Points"), "0");
}

TEST(DropBoard, TheCartPoursAsItFollowsATremblingFinger) {
    Driver game({.content = tinyBoard(R"("AllWallS": [])")});
    for (const double frameSeconds : {1. / 60, 0.05}) {
        enterMiniGame(game, "minigames/boards/Tiny");
        const JDManager& board = waitForBoard(game);
        const int coins = board.BallsRemaining;
        game.frameSeconds = frameSeconds;
        const double begin = game.time();
        for (int frame = 0; game.time() < begin + 3; ++frame) {
            holdCartAt(-4 + 2.5f * float(game.time() - begin) + (frame % 2 ? 0.1f : -0.1f));
            game.frame();
        }
        Pointer::current().release();
        EXPECT_GE(coins - board.BallsRemaining, 12) << "as many as for a finger that is still";
    }
}

TEST(DropBoard, IsSeenWholeInATallWindow) {
    Driver game;
    Screen::current().resize({432, 960});
    enterMiniGame(game, "minigames/boards/Board1");
    const JDBackground& scenery = waitForBoard(game).Background();
    game.picture("TallBoard");
    EXPECT_GT(scenery.ToScreen({-6, 10, 0}).x, 0);
    EXPECT_LT(scenery.ToScreen({6, 10, 0}).x, 432);
}

TEST(DropBoard, AGiantGrowsAndFillsTheMeterByThree) {
    Driver game({.content = tinyBoard(R"("AllGiantGates": [{"Position": [0, 14, 0], "GateSize": "TwoByOne"}])")});
    enterMiniGame(game, "minigames/boards/Tiny");
    JDManager& board = waitForBoard(game);
    board.BallsRemaining = 4;
    holdCartAt(0);
    game.waitUntil("a coin is past the gate",
                   [&] { return !board.AllBalls().empty() && board.AllBalls()[0]->object().position().y < 9; });
    game.picture("Giants");
    EXPECT_NEAR(board.AllBalls()[0]->Size(), 0.875, 0.01);
    pourAllAt(game, 0);
    EXPECT_FLOAT_EQ(game.find(boardHud, "Meter").get<FillBar>()->Amount(), (12 - 1) / (55 - 1.f));
}

TEST(DropBoard, TheLastPrizeFliesOnce) {
    Driver game({.content = tinyBoard(R"("AllWallS": [])")});
    const auto& flights = game.record<JDRewardClaimSFXEvent>();
    enterMiniGame(game, "minigames/boards/Tiny");
    JDManager& board = waitForBoard(game);
    board.BallsRemaining = 5;
    board.TotalPoints = 547;
    pourAllAt(game, 0);
    EXPECT_EQ(flights.size(), 3u) << "the first prize, the last, and at the end those between, which were jumped";
    EXPECT_TRUE(game.sees(boardHud, "Won"));
}

TEST(DropBoard, OnceAllPrizesAreWonATapEndsTheGame) {
    Driver game({.content = tinyBoard(R"("AllWallS": [])")});
    enterMiniGame(game, "minigames/boards/Tiny");
    JDManager& board = waitForBoard(game);
    EXPECT_FALSE(game.sees(boardHud, "Enough"));
    board.TotalPoints = 547;
    holdCartAt(0);
    game.waitUntil("the last prize", [&] { return game.sees(boardHud, "Enough"); });
    EXPECT_FALSE(game.canTap(boardHud, "Enough")) << "by a finger that taps to pour";
    Pointer::current().release();
    game.picture("Enough");
    game.tap(boardHud, "Enough");
    EXPECT_TRUE(board.GameEnded());
    EXPECT_GT(board.BallsRemaining, 20);
    game.tap(boardHud, "Continue");
}

TEST(DropBoard, AGateWithoutALookIsLeftOut) {
    ContentTexts files = tinyBoard(R"("AllGiantGates": [{}], "AllWallS": [{"GateSize": "TwoByOne"}])");
    files["minigames/jubbledrop/DropVisuals.json"] =
        R"({"type": "JubbleDropVisualSettings", "AllBalls": ["minigames/jubbledrop/DropCoin"],
        "AllGateVisuals": [{"levelType": "VerticalWall", "AllGateVisuals": [{"GateSize": "OneByOne", "GateVisual": "minigames/jubbledrop/gates/DropWall"}]}]})";
    Driver game({.content = files});
    game.expectError("Can Not Find Jubble Drop Visual Assets in DropVisuals for GiantGate");
    game.expectError("Can Not Find Jubble Drop Visual Assets in DropVisuals for VerticalWall TwoByOne");
    enterMiniGame(game, "minigames/boards/Tiny");
    waitForBoard(game);
}

TEST(DropBoard, CardsBringMoreCoinsAndBetterGates) {
    Driver game({.content = tinyBoard(R"("AllMultiplierGates": [{"Position": [0, 12, 0]}])")});
    for (CardInstance* card : game.service<CardService>().GetAllCards()) {
        const bool isCoins = card->CardStatType() == CardStatTypes::GlobalJubbleDropBonusCoinsToDrop;
        if (!isCoins && card->CardStatType() != CardStatTypes::GlobalJubbleDropMultiplierGateBonus) continue;
        publish(GrantCardsEvent{{{card->CardID(), 1}}});
        Asset<CardData>(card->CardData().address())->StatValueDefinition.Values = {isCoins ? 1.26 : 1};
    }
    enterMiniGame(game, "minigames/boards/Tiny");
    JDManager& board = waitForBoard(game);
    EXPECT_EQ(board.BallsRemaining, 51) << "40 times 1.26, rounded up";
    board.BallsRemaining = 1;
    pourAllAt(game, 0);
    EXPECT_EQ(board.TotalPoints, 4);
}

TEST(DropBoard, TheRopeGoesThroughItsPoints) {
    const Vec3 through[] = {{0, 0, 0}, {1, 1, 0}, {2, 0, 0}};
    std::vector<Vec3> points;
    JDBridgeLineRenderer::GenerateSmoothPoints(through, 20, points);
    ASSERT_EQ(points.size(), 42u);
    EXPECT_EQ(points[20], through[1]);
    EXPECT_EQ(points[21], through[1]);
    EXPECT_EQ(points[41], through[2]);
    EXPECT_FLOAT_EQ(points[10].y, 0.5625f);
}

}  // namespace
