// Tests the views that float above the level by calling them as the level's objects do.
#include <gtest/gtest.h>

#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "level/api/ObstacleGridObject.h"
#include "level/ui/views/SmallViews.h"
#include "level/ui/views/WsIncomeGeneratorUI.h"
#include "level/ui/views/WsObstacleUI.h"
#include "level/ui/views/WsWorkerUI.h"
#include "presentation/input/InputService.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "presentation/worldui/UIWorldTrackingManager.h"
#include "rewards/cards/TreatBoxSettings.h"
#include "support/driver.h"

struct FloatingViews : testing::Test {
    template <class View>
    View& make(const std::string& name) {
        SceneObject& parent = *findAll<UIWorldTrackingManager>().at(0)->worldUIParent;
        object = &spawn("widgets/level/" + name, parent.scope(), &parent);
        return *object->get<View>();
    }
    bool shows(const char* path) const { return object->child(path)->activeInHierarchy(); }
    float fill(const char* path) const { return object->child(path)->get<Image>()->amount(); }
    std::string text(const char* path) const {
        const Label& label = *object->child(path)->get<Label>();
        return label.running() ? label.text() : "hidden";
    }

    Driver game;
    SceneObject* object = nullptr;
};

TEST_F(FloatingViews, AreSeenOnlyWhenWantedAndFreeOfFog) {
    auto& view = make<WsObstacleUI>("ObstacleView");
    view.SetCanSee(false);
    view.SetVisible(true);
    EXPECT_FALSE(object->active());
    view.SetCanSee(true);
    EXPECT_TRUE(object->active());
    view.SetVisible(false);
    EXPECT_FALSE(object->active());
}

TEST_F(FloatingViews, HealthSlidesDownJumpsUpAndIsHeldByAPreview) {
    auto& view = make<WsObstacleUI>("ObstacleView");
    const auto health = [&] { return fill("Health/Bar/Fill"); };
    view.RefreshHealthBar(1);
    EXPECT_FALSE(shows("Health"));
    view.RefreshHealthBar(0.9999f);
    EXPECT_TRUE(shows("Health"));
    for (int frame = 0; frame < 4; ++frame) {  // repeating the call every frame must not restart the animation
        view.RefreshHealthBar(0.5f);
        if (frame == 0) EXPECT_GT(health(), 0.9f);
        game.frame();
    }
    EXPECT_FLOAT_EQ(health(), 0.5f);
    view.RefreshHealthBar(0.8f);
    EXPECT_FLOAT_EQ(health(), 0.8f);

    view.ReduceHealthbar(0.8f, 0.5f, false);  // a worker has arrived while the preview was open
    game.wait(0.3);
    EXPECT_FLOAT_EQ(health(), 0.5f);
    view.CancelReduction();

    view.ReduceHealthbar(0.8f, 0.3f, true);
    game.frame();
    game.frame();
    EXPECT_NEAR(health(), 0.55f, 0.01f);
    game.wait(0.2);
    view.RefreshHealthBar(0.8f);
    EXPECT_FLOAT_EQ(health(), 0.3f);
    view.CancelReduction();
    view.RefreshHealthBar(0.8f);
    game.frame();
    EXPECT_FLOAT_EQ(health(), 0.8f);

    view.SetVisible(true);
    view.ReduceHealthbar(0.8f, 0.3f, true);
    view.SetVisible(false);  // as if a blossom had grown there, or the bomb had moved on
    view.SetVisible(true);
    view.RefreshHealthBar(0.6f);
    game.wait(0.2);
    EXPECT_FLOAT_EQ(health(), 0.6f);
}

TEST_F(FloatingViews, TheTimeLeftShowsOnlyWhileSomebodyDigs) {
    auto& view = make<WsObstacleUI>("ObstacleView");
    for (int frame = 0; frame < 20; ++frame) {
        view.RefreshTimeLeft(1, TimeSpan::FromSeconds(9 - frame * 0.1), 0.5f);
        game.frame();
    }
    EXPECT_EQ(text("Time"), "8s");
    view.RefreshLevel(11, ObstacleRewardTypes::TreatBoxC);
    EXPECT_EQ(text("Time") + " " + text("Health/Level/Number"), "hidden 12");
    EXPECT_TRUE(shows("Peek"));
    view.RefreshLevel(11, ObstacleRewardTypes::Flag);
    EXPECT_FALSE(shows("Peek"));
    Asset<TreatBoxSettings>("settings/rewards/TreatBoxes")->AllTreatBoxMappedData.clear();
    view.RefreshLevel(11, ObstacleRewardTypes::TreatBoxC);
    EXPECT_FALSE(shows("Peek")) << "operators have taken the treat boxes away";
    view.RefreshTimeLeft(1, TimeSpan::FromSeconds(3), 0.5f);
    game.wait(1);
    EXPECT_EQ(text("Time"), "3s") << "on a slow machine the next time is long in coming";
    game.wait(0.6);
    EXPECT_EQ(text("Time"), "hidden");
}

TEST_F(FloatingViews, TheRimTellsTheKindOfObstacle) {
    auto& view = make<WsObstacleUI>("ObstacleView");
    const auto rimOf = [&](const ObstacleGridObject& obstacle) {
        view.SetBackgroundColor(obstacle);
        return object->child("Health/Rim")->get<Image>()->color();
    };
    const UIPopupsSettings& colours = *Asset<UIPopupsSettings>("settings/ui/Popups");
    GateGridObject gate;
    EXPECT_EQ(rimOf(ObstacleGridObject()), colours.Obstacle_Color);
    EXPECT_EQ(rimOf(IncomeGeneratorGridObject()), colours.FactoryObstacle_Color);
    EXPECT_EQ(rimOf(gate), colours.CheckpointObstacle_Color);
    gate.IsFinalGate = true;
    EXPECT_EQ(rimOf(gate), colours.EndGateObstacle_Color);
}

TEST_F(FloatingViews, ABadgePromisesTheNextLevelAndForgetsItInThePool) {
    auto& badge = make<WsWorkerUI>("WorkerView");
    badge.RefreshLevel(4);
    badge.ShowNextLevelUp(true);
    game.wait(0.3);
    EXPECT_EQ(text("Badge/Level") + text("Next/Level"), "56");
    badge.ShowLevelUp();
    EXPECT_EQ(text("Next/Level") + text("Above/LevelUp"), "hidden5") << "the number rises in place of the promise";
    badge.ShowNextLevelUp(true);
    game.wait(0.3);
    badge.SetIsVisible(false);
    badge.SetIsVisible(true);
    EXPECT_EQ(text("Next/Level") + text("Above/LevelUp"), "hiddenhidden");
}

TEST_F(FloatingViews, ABuildingsCycleFillsSlowlyAndBeginsAtOnce) {
    auto& view = make<WsIncomeGeneratorUI>("BuildingView");
    const auto cycle = [&] { return fill("Income/Progress/Fill"); };
    view.SetIncomeFill(0.9f);
    EXPECT_LT(cycle(), 0.5f);
    game.wait(0.2);
    EXPECT_FLOAT_EQ(cycle(), 0.9f);
    view.SetIncomeFill(0.1f);
    EXPECT_FLOAT_EQ(cycle(), 0.1f);
}

TEST_F(FloatingViews, TheLauncherCountsDownUntilItIsReady) {
    auto& view = make<WS_SpawnerUI>("LauncherView");
    view.SetFill(0.25f, 22.5f);
    EXPECT_EQ(text("Time"), "22s");
    EXPECT_FLOAT_EQ(fill("Bar/Fill"), 0.25f);
    view.UI_Explain();
    EXPECT_EQ(text("Note/Label"), "The launcher brings free workers!");
    view.SetFill(1, 0);
    EXPECT_EQ(text("Time"), "Full!");
    view.UI_Explain();
    EXPECT_EQ(text("Note/Label"), "Merge two to make room!");
}

TEST_F(FloatingViews, ADerizurodoruKeepsItsBarWithinBoundsAndAnswersBlockedTouches) {
    auto& view = make<WS_DerizurodoruObstacleUI>("DerizurodoruView");
    for (const auto& [left, share] : {std::pair{200, 1.f}, {25, 0.25f}, {-5, 0.f}}) {
        view.RefreshTimeLeft(false, left * TicksPerSecond, 100 * TicksPerSecond);
        EXPECT_FLOAT_EQ(fill("Bar/Fill"), share);
    }
    view.RefreshTimeLeft(true, 0, 1);
    EXPECT_TRUE(shows("Claim") && !shows("Time"));

    int taps = 0;
    view.SetUIVisuals({Life::always(), [&taps] { ++taps; }});
    const InputBlockerHolder block = InputService::GetInputBlockerHolder();
    view.UI_ButtonTriggered();
    EXPECT_EQ(taps, 1);
}
