// Tests the first two quarries (levels) with players who are new to the game.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/canvas/rectangle.h"
#include "engine/canvas/touch.h"
#include "engine/physics/collider.h"
#include "engine/world/world_view.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/GateMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/workers/WorkerFactory.h"
#include "player/greedy_player.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/ITouchable.h"
#include "presentation/input/InputService.h"
#include "presentation/input/UIInputBlocker.h"
#include "tutorial/FTUESection.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/lessons.h"
#include "tutorial/overlay/FTUEShade.h"
#include "tutorial/overlay/PNL_FTUEDarkenator.h"
#include "tutorial/pupil.h"
#include "tutorial/steps/ClickSteps.h"
#include "tutorial/targets/FTUETarget.h"

namespace {
// Returns whether the player can touch the level: no popup is open, the camera is still, and the tutorial is not
// waiting for a tap anywhere on the screen.
bool isFreeForTheLevel(Driver& game) {
    if (game.service<CameraController>().IsMoving()) return false;
    const PanelID top = game.topPanel();
    if (top != TollmarkPanelIds::HUD && top != TollmarkPanelIds::FTUE_DARKENATOR) return false;
    const FTUESection* lesson = tutorialOf(game).ActiveFTUESection();
    return !lesson || !dynamic_cast<const FTUEStep_WaitTapScreen*>(lesson->ActiveStep());
}

// Lists the objects that look touchable, because the tutorial does not dim them, but that would not react to a touch.
std::set<std::string> whatIsDeaf(Driver& game) {
    std::set<std::string> deaf;
    if (!isFreeForTheLevel(game)) return deaf;
    const PNL_FTUEDarkenator& overlay = overlayOf(game);
    const FTUEShade& shade = *overlay.object().getBelow<FTUEShade>();
    const auto& input = game.service<InputService>();
    for (Collider* collider : findAll<Collider>()) {
        const auto* touchable = collider->running() ? collider->object().get<ITouchable>() : nullptr;
        if (!touchable || !touchable->CanBeTouchedByPlayer()) continue;
        const Vec2 point = WorldCamera()->toScreen(collider->bounds().center());
        const bool isLit = !overlay.IsDark() || shade.CoverAt(point) < 0.3f;
        const auto covers = [](const SceneObject* element) { return element->get<UIInputBlocker>(); };
        if (!isLit || !IsOnScreen(point) || std::ranges::any_of(elementsAt(point), covers)) continue;
        if (*InputService::BlockTouchInputs == 0 && input.SearchForTargetTouchable(WorldCamera()->ray(point))) continue;
        const int step = activeStepOf(game);
        deaf.insert(enumName(touchable->TouchableType()) +
                    (step < 0 ? "" : format(" in step {} of {}", step, enumName(*tutorialOf(game).ActiveFTUE()))));
    }
    return deaf;
}
}  // namespace

TEST(FirstMinutes, SomethingBurstsSoonWhateverIsNotDimmedAnswersAndEverybodyGetsOn) {
    const struct {
        const char* name;
        double secondsAWord, pause;
        bool onlyTaps;
        int gates;  // gates to open; each quarry has two
    } newcomers[] = {{"a slow reader", 0.45, 3, false, 4},
                     {"a quick one", 0, 0.1, false, 4},
                     {"one who only taps", 0.2, 1, true, 1}};
    for (const auto& [name, secondsAWord, pause, onlyTaps, gates] : newcomers) {
        SCOPED_TRACE(name);
        double firstBurst = 0, nextLook = 0;
        Driver game({.isNew = true, .isGuided = true});
        const auto& opened = game.record<GateOpenedEvent>();
        const double begin = game.time();
        game.hear<ObstacleDestroyedEvent>([&](const ObstacleDestroyedEvent&) {
            if (!firstBurst) firstBurst = game.time() - begin;
        });
        GreedyPlayer player(game);
        if (onlyTaps) player.leaveToTheGuide("AutoPlayerNode_MergeWorkers");
        Pupil pupil(game);
        pupil.secondsAWord = secondsAWord;
        pupil.onlyTaps = player.onlyTaps = onlyTaps;
        std::set<std::string> suspects, deaf;
        playGuided(player, pupil, pause, [&] {
            // An object must fail two checks in a row, because nobody notices a single frame.
            if (game.time() >= nextLook) {
                const std::set<std::string> now = whatIsDeaf(game);
                std::ranges::set_intersection(now, suspects, std::inserter(deaf, deaf.end()));
                suspects = now;
                nextLook = game.time() + (now.empty() ? 0.5 : 0);
            }
            return int(opened.size()) >= gates || game.time() > 3600;
        });
        EXPECT_EQ(deaf, std::set<std::string>());
        EXPECT_GT(firstBurst, 0);
        EXPECT_LT(firstBurst, 20);
        EXPECT_EQ(int(opened.size()), gates);
        EXPECT_EQ(pupil.complaints, "");
        game.backToLevel();
    }
}

// A tap ends a pause in the lesson. If the lesson asks for the same tap next, the player must not have to repeat it.
TEST(FirstMinutes, WhoTapsOnInAWaitHasDoneWhatComesNext) {
    using enum FTUESectionId;
    // Step 9 is the pause before the second "Hire"; step 2 is the one before the first box.
    for (const int wait : {9, 2}) {
        SCOPED_TRACE(wait);
        Driver game({.isNew = true, .isGuided = true});
        Pupil(game).playUpTo(OnNewGameStart, wait);
        game.wait(0.3);
        ASSERT_EQ(activeStepOf(game), wait);
        const size_t hired = game.service<WorkerFactory>().GetWorkforce().size();
        const SceneObject& hire = game.find(TollmarkPanelIds::HUD, "Main/Hire/Button");
        game.tapScreen(hire.rectangle()->toScreen(hire.rectangle()->rect().center()), 0.1);
        game.wait(0.2);
        EXPECT_GT(activeStepOf(game), wait);
        EXPECT_EQ(game.service<WorkerFactory>().GetWorkforce().size(), hired + (wait == 9));
    }
}

TEST(FirstMinutes, ATapOnSomebodyIdleSendsHimToTheNearestSweet) {
    Driver game({.level = 2});
    WorkerInstanceBase& worker = addWorker(game);
    EXPECT_FALSE(worker.TargetPos());
    game.tap(worker.Pos());
    game.wait(0.5);
    EXPECT_TRUE(worker.TargetPos());
    const GridVector place = worker.Pos();
    game.tap(place);
    game.wait(0.5);
    EXPECT_EQ(worker.Pos(), place) << "whoever digs stays";
}

TEST(FirstMinutes, WhatLiesBehindSomebodyHopsUpAndIsTakenThroughHim) {
    Driver game({.level = 2});
    WorkerInstanceBase& worker = addWorker(game);
    const GridVector behind = worker.Pos() + GridVector::forward;
    publish(SpawnLevelCurrencyEvent{.CurrencyType = CurrencyTypes::Gold, .Amount = 5, .Pos = behind});
    const auto& pickups = game.service<LevelCurrencyFactory>();
    ASSERT_EQ(pickups.TotalLevelCurrenciesCount(), 1);
    const SceneObject& gold = *pickups.Instances()[0]->Model->Art();
    game.waitUntil("a hop", [&] { return gold.position().y > 1; }, 3);
    game.tapScreen(WorldCamera()->toScreen(behind.ToVec3XZ() + Vec3{0, 0.3f, 0}));
    game.frame();
    EXPECT_EQ(pickups.TotalLevelCurrenciesCount(), 0);
}
