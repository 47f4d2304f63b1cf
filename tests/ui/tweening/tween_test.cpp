#include <cmath>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_fixture.h"
#include "engine/canvas/group.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"
#include "ui/maker/SelectableTweenAnimator.h"
#include "ui/maker/ShowHideTweenAnimator.h"
#include "ui/tweening/TweenAnimator.h"

// Spawns prefabs from JSON text, on a canvas where one unit is half a pixel.
struct TweenTest : CanvasTest {
    LogRecorder log;
    int made = 0;
    SceneObject& make(const std::string& text) {
        const std::string name = format("Made{}", ++made);
        const ContentFolder content{{{name + ".json", text}, {"PopIn.json", R"({"type": "TweenPreset", "tween": {
            "animationType": "Scale", "from": 0, "to": 2, "duration": 0.4, "easing": "Linear", "targetPath": "Star"}})"}}};
        return spawn(name, scope, root);
    }
    // Creates an element with a child named "Star" and a TweenAnimator that has not started yet. By default, the tween
    // takes one second.
    TweenAnimator& animate(const std::string& tween, const std::string& easing = "Linear") {
        SceneObject& object = make(R"({"children": [{"name": "Star", "at": [10, 0, 0], "rotation": [0, 0, 350]}],
            "components": {"TweenAnimator": {"autoPlay": false, "tween": {"easing": ")" +
                                   easing + "\", " + tween + "}}}}");
        return *object.get<TweenAnimator>();
    }
};

TEST_F(TweenTest, EachTypeMovesWhatItNames) {
    struct Case {
        const char* tween;
        float (*value)(SceneObject& star);
        float before, start, middle, end;
    };
    const auto scale = [](SceneObject& star) { return star.localScale().y; };
    const auto x = [](SceneObject& star) { return star.localPosition().x; };
    const auto worldX = [](SceneObject& star) { return star.position().x; };
    const auto angle = [](SceneObject& star) { return std::fmod(star.localRotation().euler().z + 0.01f, 360.f); };
    const auto alpha = [](SceneObject& star) { return star.get<CanvasGroup>()->alpha(); };
    const auto active = [](SceneObject& star) { return float(star.active()); };
    const Case cases[] = {
        {R"("animationType": "Scale", "from": [1, 3, 1], "to": [1, 5, 1])", scale, 1, 3, 4, 5},
        {R"("animationType": "ScaleUniform", "from": [2, 0, 0], "to": [4, 0, 0])", scale, 1, 2, 3, 4},
        {R"("animationType": "ScaleUniformTo", "to": 3)", scale, 1, 1, 2, 3},
        {R"("animationType": "Translate", "from": 0, "to": 100)", worldX, 275, 0, 50, 100},
        {R"("animationType": "TranslateTo", "to": 75)", worldX, 275, 275, 175, 75},
        {R"("animationType": "TranslateRelative", "to": 20)", worldX, 275, 275, 285, 295},
        {R"("animationType": "TranslateRelativeFrom", "from": -20)", worldX, 275, 255, 265, 275},
        {R"("animationType": "TranslateLocal", "from": 0, "to": 100)", x, 10, 0, 50, 100},
        {R"("animationType": "TranslateLocalFrom", "from": 30)", x, 10, 40, 25, 10},
        {R"("animationType": "TranslateAnchoredPosition", "to": 20)", x, 10, 10, 15, 20},
        {R"("animationType": "RotateZ", "to": 20)", angle, 350, 350, 5, 20},  // takes the shorter direction
        {R"("animationType": "RotateLocal", "from": 0, "to": [0, 0, 90])", angle, 350, 0, 45, 90},
        {R"("animationType": "RotateZLocal", "from": 20, "to": 40)", angle, 350, 20, 30, 40},
        {R"("animationType": "RotateZRelative", "to": 200)", angle, 350, 350, 90, 190},
        {R"("animationType": "Fade", "from": 0, "to": 0.5)", alpha, 1, 0, 0.25f, 0.5f},
        {R"("animationType": "Toggle", "to": 0)", active, 1, 1, 1, 0},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.tween);
        TweenAnimator& animator = animate(std::string(R"("targetPath": "Star", )") + each.tween);
        SceneObject& star = *animator.object().child("Star");
        if (each.value == +alpha) star.add<CanvasGroup>();
        int completed = 0;
        struct Listener : LivingObject {
            using LivingObject::on;
            ~Listener() override { end(); }
        } listener;
        listener.on(animator.OnComplete(), [&completed] { ++completed; });
        EXPECT_NEAR(each.value(star), each.before, 0.05);
        animator.Play();
        EXPECT_NEAR(each.value(star), each.start, 0.05) << "at once";
        game.frame(0.5);
        EXPECT_NEAR(each.value(star), each.middle, 0.05);
        EXPECT_TRUE(animator.IsAnimating());
        game.frame(0.6);
        EXPECT_NEAR(each.value(star), each.end, 0.05);
        EXPECT_FALSE(animator.IsAnimating());
        EXPECT_EQ(completed, 1);
        animator.Reset();
        EXPECT_NEAR(each.value(star), each.before, 0.05);
        animator.object().destroy();
    }
    EXPECT_EQ(log.text(), "");
}

TEST_F(TweenTest, SequencesPlayTheirChildrenOnOneClock) {
    TweenAnimator& animator = animate(R"("animationType": "Sequence", "loop": true, "delay": 0.2, "childTweens": [
        {"animationType": "ScaleUniformTo", "to": 3, "duration": 0.4, "easing": "Linear"},
        {"preset": "PopIn", "StartTime": 0.4, "duration": 0.2, "delay": 0.2},
        {"preset": "PopIn", "targetPath": "", "StartTime": 0.4}])");
    SceneObject &object = animator.object(), &star = *object.child("Star");
    animator.Play();
    const struct {
        float time, object, star;
    } moments[] = {{0.2f, 2, 1}, {0.4f, 0, 0}, {0.6f, 1, 0},   {0.7f, 1.5f, 1},
                   {0.8f, 2, 2}, {0.9f, 2, 2}, {1.2f, 2.5f, 2}};
    for (float now = 0; const auto& moment : moments) {
        game.frame(moment.time - now);
        now = moment.time;
        EXPECT_NEAR(object.localScale().x, moment.object, 0.01) << now;
        EXPECT_NEAR(star.localScale().x, moment.star, 0.01) << now;
    }
    EXPECT_TRUE(animator.IsAnimating());
    animator.object().setActive(false);
    EXPECT_FALSE(animator.IsAnimating());
    EXPECT_EQ(object.localScale().x, 1);
    EXPECT_EQ(star.localScale().x, 1);
}

TEST_F(TweenTest, ShortAndSteppedOnesEndWhereTheyShould) {
    const struct {
        const char *tween, *easing;
        float middle, end;
    } cases[] = {
        {R"("duration": 0)", "Linear", 3, 3},
        {R"("duration": 1)", "Snap", 1, 3},
        {R"("easingCurve": [[0, 0], [0.5, 1, "linear"], [1, 0, "linear"]])", "Linear", 3, 1},
    };
    for (const auto& [tween, easing, middle, end] : cases) {
        TweenAnimator& animator = animate(std::string(R"("animationType": "Scale", "to": 3, )") + tween, easing);
        animator.Play();
        game.frame(0.5);
        EXPECT_NEAR(animator.object().localScale().x, middle, 0.01) << tween;
        game.frame(0.5);
        EXPECT_NEAR(animator.object().localScale().x, end, 0.01) << tween;
        EXPECT_FALSE(animator.IsAnimating());
    }
}

TEST_F(TweenTest, OneThatIsInterruptedDoesNotDrift) {
    TweenAnimator& animator = animate(R"("animationType": "TranslateRelative", "to": 20)");
    const float before = animator.object().position().x;
    for (int i = 0; i < 5; ++i) {
        animator.Play();
        game.frame(0.5);
    }
    EXPECT_NEAR(animator.object().position().x, before + 10, 0.01);
}

TEST_F(TweenTest, ShownAgainWhileItGoesItStays) {
    SceneObject& object = make(R"({"active": false, "components": {"ShowHideTweenAnimator": {
        "onShow": {"animationType": "Fade", "from": 0, "to": 1, "duration": 0.2},
        "onHide": {"animationType": "Fade", "to": 0, "duration": 0.2}}}})");
    auto& animator = *object.get<ShowHideTweenAnimator>();
    animator.Hide();
    EXPECT_FALSE(object.active());
    const Task<> shown = animator.ShowAsync();
    EXPECT_TRUE(shown.running());
    game.run(0.3);
    EXPECT_FALSE(shown.running());
    animator.Hide();
    game.frame(0.1);
    animator.Show();
    game.run(0.5);
    EXPECT_TRUE(object.active());
    EXPECT_EQ(object.get<CanvasGroup>()->alpha(), 1);
    animator.Hide();
    game.run(0.5);
    EXPECT_FALSE(object.active());
}

TEST_F(TweenTest, OfAGroupOneIsSelected) {
    const auto button = [this](Vec2 at) {
        SceneObject& object = make(format(R"({{"components": {{
            "Rectangle": {{"position": [{}, {}], "size": [200, 200]}}, "Image": {{}}, "Button": {{}},
            "SelectableTweenAnimator": {{"selectableGroup": "Tabs", "continueIdleAfterClicked": false,
                "onSelected": {{"animationType": "Scale", "to": 1.5, "duration": 0.2}},
                "selectedToIdle": {{"animationType": "Scale", "to": 1, "duration": 0.2}}}}}}}})",
                                          at.x, at.y));
        return &object;
    };
    SceneObject *left = button({-200, 0}), *right = button({200, 0});
    const auto sizes = [&] { return Vec2{left->localScale().x, right->localScale().x}; };
    tap({170, 480});
    game.run(0.3);
    EXPECT_EQ(sizes(), (Vec2{1.5f, 1}));
    tap({370, 480});
    game.run(0.3);
    EXPECT_EQ(sizes(), (Vec2{1, 1.5f}));
    left->get<Button>()->setInteractable(false);
    tap({170, 480});
    game.run(0.3);
    EXPECT_EQ(sizes(), (Vec2{1, 1.5f}));
    EXPECT_EQ(log.text(), "");
}
