#include "core/services_game.h"
#include "core/time/GameStateHold.h"
#include "core/time/GameStateMessages.h"
#include "engine/platform/frame_pace.h"
#include "presentation/input/InputService.h"
#include "tutorial/api/FTUEMessages.h"

using enum GameStateTypes;

namespace {
struct GameStateTest : testing::Test, LivingObject {
    TemporaryFolder data;
    LogRecorder log;
    ServicesGame game{data};
    GameStateService& state = game.scope.get<GameStateService>();
    std::vector<GameStateTypes> told;
    GameStateTest() {
        on([this](const GameStateUpdatedEvent& message) { told.push_back(message.NewGameState); });
        game.time().StartTickOnUpdate();
    }
    ~GameStateTest() override { end(); }
    void show(GameStateTypes next) { publish(UpdateGameStateEvent{.GameState = next}); }
    void back() { publish(UpdateGameStateEvent{.ReturnToLastState = true}); }
    int blocks() { return *InputService::BlockTouchInputs; }
};
}  // namespace

TEST_F(GameStateTest, ScreensReturnToWhatTheyInterrupted) {
    show(MainGameplay);
    EXPECT_EQ(blocks(), 0);
    show(Store);
    show(ChestOpening);
    EXPECT_EQ(blocks(), 1);
    back();
    EXPECT_EQ(blocks(), 1);
    back();
    EXPECT_EQ(blocks(), 0);
    EXPECT_EQ(told, std::vector({MainGameplay, Store, ChestOpening, Store, MainGameplay}));
    EXPECT_EQ(state.PreviousGameState(), Store);

    back();
    EXPECT_TRUE(log.has("Game Stack for Gate States is empty but trying to pop"));
    EXPECT_EQ(told.size(), 5u);
    EXPECT_EQ(blocks(), 0);
}

TEST_F(GameStateTest, TheGameRestsInALevelButNotWhileSomethingIsShown) {
    const auto rateAfter = [this](double seconds) {
        game.game.run(seconds);
        return Rest::frameRate();
    };
    show(MainGameplay);
    EXPECT_EQ(rateAfter(10), 30);
    show(Store);
    EXPECT_EQ(rateAfter(0), 60) << "what opens moves smoothly";
    EXPECT_EQ(rateAfter(10), 30);
    show(ChestOpening);
    EXPECT_EQ(rateAfter(10), 60);
    back();
    EXPECT_EQ(rateAfter(10), 30);
    EXPECT_EQ(rateAfter(30), 20) << "nobody has touched it for a minute";
    show(ChestOpening);
    EXPECT_EQ(rateAfter(300), 20) << "the chest waits for somebody who has left";
}

TEST_F(GameStateTest, TheLevelEndsAllThatInterruptedIt) {
    for (GameStateTypes next : {MainGameplay, Store, Store, WheelSpin, MainGameplay}) show(next);
    EXPECT_EQ(blocks(), 0);
    back();
    EXPECT_EQ(state.CurrentGameState(), MainGameplay);
}

// A starting level removes all touch blocks, then holds one itself until it is ready. A popup that opens in the
// meantime must keep touches blocked until it closes.
TEST_F(GameStateTest, APopupOverAStartingLevelKeepsTouchesAway) {
    for (int level = 0; level < 2; ++level) {
        InputService::EndAllBlocks();
        InputBlockerHolder start = InputService::GetInputBlockerHolder();
        show(MainGameplay);
        EXPECT_EQ(blocks(), 1) << "the level still starts";
        show(OfflineEarnings);
        start = {};
        EXPECT_EQ(blocks(), 1) << "the popup is still there";
        back();
        EXPECT_EQ(blocks(), 0);
        show(EndOfRoundCutscene);
    }
}

TEST_F(GameStateTest, ThePlayerIsBusyInAScreenInALessonAndWhileSomebodyHoldsThem) {
    const auto isFree = [&] { return state.IsOnMainHudAndNotInteracting(true); };
    show(MainGameplay);
    EXPECT_TRUE(isFree());
    show(Store);
    EXPECT_FALSE(isFree());
    back();
    EXPECT_TRUE(isFree());

    publish(StartedFTUEEvent{});
    EXPECT_TRUE(state.IsOnMainHudAndNotInteracting(false));
    EXPECT_FALSE(isFree());
    publish(CompletedFTUEEvent{});
    EXPECT_TRUE(isFree());

    GameStateInteractionHolder hold = state.GetInteractionStateHolder();
    hold = state.GetInteractionStateHolder();
    EXPECT_FALSE(isFree());
    hold = {};
    EXPECT_TRUE(isFree());
}

TEST_F(GameStateTest, HoldsEndInAnyOrder) {
    show(MainGameplay);
    GameStateHold store(Store), chest(ChestOpening);
    store = {};
    EXPECT_EQ(state.CurrentGameState(), ChestOpening);
    chest = GameStateHold(ChestRewardSummary);
    chest = {};
    EXPECT_EQ(told, std::vector({MainGameplay, Store, ChestOpening, ChestRewardSummary, MainGameplay}));
    EXPECT_EQ(blocks(), 0);
}

TEST_F(GameStateTest, AHoldFromBeforeTheLevelGivesNothingBack) {
    GameStateHold old(Store);
    show(MainGameplay);
    const GameStateHold recent(Store);
    old = {};
    EXPECT_EQ(state.CurrentGameState(), Store);
    EXPECT_EQ(blocks(), 1);
}
