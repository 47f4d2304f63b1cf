#include "engine/animation/animator.h"

#include <gtest/gtest.h>

#include "engine/animation/clip_event.h"
#include "engine/animation/state_behaviour.h"
#include "engine/animation/state_machine.h"
#include "engine/base/error.h"
#include "engine/base/scope.h"
#include "engine/canvas/group.h"
#include "engine/canvas/image.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

using Story = std::vector<std::string>;
static PerGame<Story> story;

class EventHearer : public Component, public ClipListener {
    void OnClipEvent(Animator& animator, const ClipEvent& event, float) override {
        story->push_back(event.name + event.text);
        if (event.name == "again") animator.play("Idle");
    }
};
CONTENT(EventHearer)

struct StoryBehaviour : StateBehaviour {
    void OnEnter(Animator&, int) override { story->push_back("enter " + _name); }
    void OnUpdate(Animator&, int) override { story->push_back("update " + _name); }
    void OnExit(Animator& animator, int) override {
        story->push_back(format("exit {} at {}", _name, animator.state().time));
    }
    std::string _name;
};
CONTENT(StoryBehaviour, _name)

// Replaces the animator's state machine, and so this behaviour too, while it is being called.
struct ReplacingBehaviour : StateBehaviour {
    ~ReplacingBehaviour() override { story->push_back("gone"); }
    void OnEnter(Animator& animator, int) override {
        animator.setStates(Asset<StateMachine>("animators/Ball"));
        story->push_back("replaced");
    }
};
CONTENT(ReplacingBehaviour)

// Depends on a service that no scope provides.
struct NeedyBehaviour : StateBehaviour {
    Inject<Story> _neverRegistered;
};
CONTENT(NeedyBehaviour)

static const char* const machine = R"({
    "type": "StateMachine",
    "parameters": {"On": false, "Kind": 0, "Speed": 0.0, "Hop": "trigger"},
    "clips": {
        "Slide": {"length": 2, "objects": {"Ball": {"atX": [[0, 0], [2, 10, "linear"]], "scale": [[0, 1], [2, 3, "linear"]]}}},
        "Rise": {"length": 1, "objects": {"Ball": {"atY": 4}}},
        "Beat": {"length": 1, "events": [{"at": 1, "name": "c"}, {"at": 0, "name": "a"}, {"at": 0.5, "name": "b", "text": "!"}]}
    },
    "layers": [{
        "start": "Idle",
        "states": {
            "Idle": {"next": [
                {"to": "Slide", "when": ["On", "Kind = 0"], "fade": 0},
                {"to": "Once", "when": ["On", "Kind = 1"], "fade": 0},
                {"to": "Rise", "when": ["On", "Kind > 1", "Speed <= 0.1"], "fade": 0},
                {"to": "Fade", "when": ["Kind = -1"], "fade": 0.5}]},
            "Slide": {"clip": "Slide", "next": [{"to": "Idle", "when": ["!On"], "exit": 0.5, "fade": 0},
                                                {"to": "Fade", "when": ["Kind = -1"], "fade": 1}]},
            "Once": {"clip": "Slide", "loop": false, "next": [{"to": "Idle", "exit": 1, "fade": 0}],
                     "behaviours": [{"type": "StoryBehaviour", "_name": "once"}]},
            "Rise": {"clip": "Rise", "speed": 2},
            "Fade": {"clip": "Rise"},
            "Hop": {"clip": "Slide", "next": [{"to": "Idle", "when": ["Hop"], "fade": 0}]},
            "Beat": {"clip": "Beat"},
            "BeatOnce": {"clip": "Beat", "loop": false},
            "Mix": {"blend": "Speed", "clips": [{"clip": "Rise", "at": 1}, {"clip": "Slide"}]}
        },
        "any": [{"to": "Hop", "when": ["Hop"], "fade": 0}]
    }]
})";

struct Animators : testing::Test {
    Game game;
    Scope scope{"Test"};
    ContentFolder content{{"animators/Ball.json", machine},
                          {"Ball.json", R"({"components": {"EventHearer": {}}, "children": [
            {"name": "Art", "components": {"Animator": {"states": "animators/Ball"}}, "children": [{"name": "Ball", "at": [1, 1, 1]}]}]})"}};
    SceneObject& top = spawn("Ball", scope);
    Animator& animator = *top.getBelow<Animator>();
    SceneObject& ball = *top.child("Art/Ball");

    bool isIn(NameHash state) const { return animator.state().name == state; }
    Story frame(double seconds) {
        story->clear();
        game.frame(seconds);
        return *story;
    }
};

TEST_F(Animators, ConditionsDecideWhichStateIsNext) {
    struct Case {
        std::vector<std::pair<NameHash, int>> parameters;
        const char* state;
    };
    const Case cases[] = {
        {{}, "Idle"},
        {{{"On", 1}}, "Slide"},
        {{{"On", 1}, {"Kind", 1}}, "Once"},
        {{{"On", 1}, {"Kind", 2}}, "Rise"},
        {{{"On", 1}, {"Kind", 2}, {"Speed", 1}}, "Idle"},
        {{{"Kind", -1}}, "Fade"},
        {{{"On", 1}, {"Hop", 1}}, "Hop"},
    };
    for (const Case& each : cases) {
        top.setActive(false);  // resets the state machine
        top.setActive(true);
        for (const auto& [name, value] : each.parameters) animator.setInt(name, value);
        game.frame(0.1);
        EXPECT_TRUE(isIn(each.state)) << each.state;
    }
}

TEST_F(Animators, LeaveAtTheExitTimeOfAnyTurn) {
    animator.setBool("On", true);
    game.frame(0);
    game.frame(1.5);  // the clip lasts 2 seconds, with an exit time in its middle
    animator.setBool("On", false);
    game.frame(1.4);
    EXPECT_TRUE(isIn("Slide")) << animator.state().time;
    game.frame(0.2);
    EXPECT_TRUE(isIn("Idle"));

    animator.setInt("Kind", 1);
    animator.setBool("On", true);
    game.frame(0);
    game.frame(1.9);
    EXPECT_TRUE(isIn("Once"));
    animator.setBool("On", false);
    game.frame(5);
    EXPECT_TRUE(isIn("Idle"));
}

TEST_F(Animators, ATriggerWorksOnce) {
    animator.setTrigger("Hop");
    game.frame(0.1);
    game.frame(0.5);
    EXPECT_TRUE(isIn("Hop"));
    EXPECT_DOUBLE_EQ(animator.state().time, 0.25);
    animator.setTrigger("Hop");  // restarts the state
    game.frame(0.5);
    EXPECT_TRUE(isIn("Hop"));
    EXPECT_EQ(animator.state().time, 0);
}

TEST_F(Animators, ClipsMoveObjectsAroundWhereTheyRest) {
    animator.play("Hop", 0.25f);
    game.frame(0);
    EXPECT_EQ(ball.localPosition(), (Vec3{3.5f, 1, 1}));
    EXPECT_EQ(ball.localScale(), (Vec3{1.5f, 1.5f, 1.5f}));
    ball.setLocalPosition({0, 7, 0});  // as if moved by other code
    game.frame(1);
    EXPECT_EQ(ball.localPosition(), (Vec3{7.5f, 7, 0}));
    animator.play("Idle");
    game.frame(1);
    EXPECT_EQ(ball.localPosition(), (Vec3{0, 7, 0}));
    EXPECT_EQ(ball.localScale(), (Vec3{1, 1, 1}));
}

TEST_F(Animators, ClipsMoveFadeAndTintTheInterface) {
    ContentFolder interface{
        {"Open.json",
         R"({"type": "StateMachine", "layers": [{"start": "Open", "states": {"Open": {"clip": "Open", "loop": false}}}],
            "clips": {"Open": {"length": 1, "objects": {
                "Window": {"atY": [[0, -100], [1, 0, "linear"]], "alpha": [[0, 0], [1, 1, "linear"]]},
                "Window/Icon": {"color": [[0, "#ff0000"], [1, "#ffffff", "linear"]], "alpha": 0.5}}}}})"},
        {"Panel.json", R"({"components": {"Canvas": {}, "Animator": {"states": "Open"}}, "children": [
            {"name": "Window", "components": {"Rectangle": {"position": [10, 20], "size": [50, 50]}, "CanvasGroup": {}},
             "children": [{"name": "Icon", "components": {"Image": {"color": "#80ff80"}}}]}]})"}};
    SceneObject& panel = spawn("Panel", scope);
    game.frame(0);
    game.frame(0.5);
    const SceneObject& window = *panel.child("Window");
    EXPECT_EQ(window.rectangle()->anchoredPosition(), (Vec2{10, -30}));
    EXPECT_FLOAT_EQ(window.get<CanvasGroup>()->alpha(), 0.5f);
    const Color color = panel.child("Window/Icon")->get<Image>()->color();
    EXPECT_NEAR(color.r, 0.5, 0.01);
    EXPECT_NEAR(color.g, 0.5, 0.01);
    EXPECT_FLOAT_EQ(color.a, 0.5f);
    game.frame(0.5);
    EXPECT_EQ(window.rectangle()->anchoredPosition(), (Vec2{10, 20}));
}

TEST_F(Animators, FadeFromWhereTheyWere) {
    animator.play("Slide", 0.5f);
    game.frame(0);
    animator.play("Idle");
    animator.setInt("Kind", -1);
    game.frame(0);
    EXPECT_TRUE(isIn("Fade"));
    EXPECT_NEAR(ball.localPosition().y, 1, 1e-5);
    game.frame(0.125);
    EXPECT_NEAR(ball.localPosition().y, 2, 1e-5) << "a quarter of 4 above its place";
    game.frame(1);
    EXPECT_NEAR(ball.localPosition().y, 5, 1e-5);
}

TEST_F(Animators, AClipPlaysOnWhileItFadesOut) {
    animator.play("Slide");
    game.frame(0);
    animator.setInt("Kind", -1);
    game.frame(0.2);
    ASSERT_TRUE(isIn("Fade"));
    game.frame(0.5);
    EXPECT_NEAR(ball.localPosition().x, 1 + 3.5 / 2, 1e-4) << "half of where the slide is after 0.7 s";
}

TEST_F(Animators, BlendClipsByAParameter) {
    animator.play("Mix", 0.5f);
    animator.setFloat("Speed", 0.25f);
    game.frame(0);
    EXPECT_NEAR(ball.localPosition().x, 1 + 0.75 * 5, 1e-5);
    EXPECT_NEAR(ball.localPosition().y, 1 + 0.25 * 4, 1e-5);
    EXPECT_NEAR(animator.state().length, 1.75, 1e-5);
    animator.setFloat("Speed", 7);
    game.frame(0);
    EXPECT_NEAR(ball.localPosition().y, 5, 1e-5);
}

TEST_F(Animators, EventsComeOnceAndInOrder) {
    animator.play("Beat");
    EXPECT_EQ(frame(0), Story{"a"});
    EXPECT_EQ(frame(0.5), Story{"b!"});
    EXPECT_EQ(frame(0.25), Story{});
    EXPECT_EQ(frame(0.5), (Story{"c", "a"})) << "across the end of a turn";
    EXPECT_EQ(frame(7.5), (Story{"b!", "c", "a"})) << "a long step passes each many times";
    animator.play("Beat", 0.75f);
    EXPECT_EQ(frame(0.5), (Story{"c", "a"}));
    animator.play("BeatOnce");
    EXPECT_EQ(frame(9), (Story{"a", "b!", "c"}));
    EXPECT_EQ(frame(9), Story{});
}

TEST_F(Animators, AnEventThatPlaysAStateOnAnotherLayerComesOnce) {
    ContentFolder other{{"Other.json", R"({"type": "StateMachine",
        "clips": {"Call": {"length": 1, "events": [{"at": 0, "name": "again"}, {"at": 0, "name": "b"}]}},
        "layers": [{"start": "Idle", "states": {"Idle": {}}}, {"start": "Call", "states": {"Call": {"clip": "Call"}}}]})"}};
    animator.setStates(Asset<StateMachine>("Other"));
    EXPECT_EQ(frame(0), (Story{"again", "b"}));
    EXPECT_EQ(frame(0.5), Story{});
}

TEST_F(Animators, BehavioursHearOfTheirState) {
    animator.play("Once");
    EXPECT_EQ(frame(0), (Story{"enter once", "update once"}));
    EXPECT_EQ(frame(1), Story{"update once"});
    EXPECT_EQ(frame(1), (Story{"update once", "exit once at 1"}));
    EXPECT_EQ(frame(1), Story{});
}

TEST_F(Animators, BehavioursMayReplaceTheStateMachine) {
    ContentFolder other{{"Other.json", R"({"type": "StateMachine", "layers": [{"start": "Wait", "states": {
        "Wait": {}, "Replace": {"behaviours": [{"type": "ReplacingBehaviour"}]}}}]})"}};
    animator.setStates(Asset<StateMachine>("Other"));
    frame(0.1);
    animator.play("Replace");
    EXPECT_EQ(*story, (Story{"replaced", "gone"}));
    EXPECT_TRUE(isIn("Idle"));
}

TEST_F(Animators, AreEmptyWhenABehaviourCannotBeMade) {
    ContentFolder other{{"Other.json", R"({"type": "StateMachine", "layers": [{"start": "Wait", "states": {
        "Wait": {"behaviours": [{"type": "NeedyBehaviour"}]}}}]})"}};
    EXPECT_THROW(animator.setStates(Asset<StateMachine>("Other")), Error);
    EXPECT_EQ(animator.states(), nullptr);
    frame(0.1);
}

TEST_F(Animators, BeginAnewWithTheirObject) {
    animator.setInt("Kind", 1);
    animator.setBool("On", true);
    game.frame(0);
    game.frame(0.5);
    animator.setEnabled(false);
    game.frame(1);
    animator.setEnabled(true);
    EXPECT_DOUBLE_EQ(animator.state().time, 0.25) << "it only paused";
    top.setActive(false);
    animator.setTrigger("Hop");  // is kept while the object is inactive
    top.setActive(true);
    EXPECT_EQ(ball.localPosition(), (Vec3{1, 1, 1}));
    game.frame(0);
    EXPECT_TRUE(isIn("Hop"));
}

TEST_F(Animators, KeepWhatIsSetBeforeTheirStateMachineIsThere) {
    auto& late = top.addChild("Late").add<Animator>();
    late.setTrigger("Hop");
    game.frame(0.1);
    EXPECT_EQ(late.states(), nullptr);
    late.setStates(Asset<StateMachine>("animators/Ball"));
    game.frame(0.1);
    EXPECT_EQ(late.state().name, NameHash("Hop"));
}

TEST_F(Animators, UnknownNamesInCodeAreNamed) {
    LogRecorder log;
    animator.setBool("Hoop", true);
    animator.play(std::string("Idel"));
    EXPECT_TRUE(log.has("Ball/Art: animators/Ball has no parameter 'Hoop'")) << log.text();
    EXPECT_TRUE(log.has("Ball/Art: animators/Ball has no state '#")) << log.text();
}

TEST_F(Animators, MistakesInFilesAreNamedAndTheRestWorks) {
    struct Case {
        const char *text, *message;
    };
    const Case cases[] = {
        {R"("parameters": {"On": "triger"}})", "Wrong0.json:2: expected true, false, a number or \"trigger\""},
        {R"("layers": [{"start": "B", "states": {"A": {}}}]})", "there is no state 'B'; did you mean 'A'?"},
        {R"("layers": [{"start": "A", "states": {"A": {"clip": "Clap"}}}], "clips": {"Clip": {"length": 1}}})",
         "there is no clip 'Clap'; did you mean 'Clip'?"},
        {R"("layers": [{"start": "A", "states": {"A": {"next": [{"to": "A", "when": ["Of"]}]}}}], "parameters": {"On": true}})",
         "there is no parameter 'Of'; did you mean 'On'?"},
        {R"("layers": [{"start": "A", "states": {"A": {"next": [{"to": "A", "when": ["On ~ 3"]}]}}}], "parameters": {"On": true}})",
         "there is no parameter 'On ~ 3'"},
        {R"("layers": [{"start": "A", "states": {"A": {"next": [{"to": "A", "when": ["On = x"]}]}}}], "parameters": {"On": true}})",
         "'On = x' is no condition"},
        {R"("layers": [{"start": "A", "states": {"A": {"next": [{"to": "A"}]}}}]})", "expected \"when\" or \"exit\""},
        {R"("clips": {"Clip": {"objects": {"Ball": {}}}}})", "the clip 'Clip' needs a length"},
        {R"("clips": {"Clip": {"length": 1, "events": [{"at": 2}]}}})", "an event lies outside"},
        {R"("clips": {"Clip": {"length": 1, "objects": {"Ball": {"atx": 1}}}}})",
         "has no field 'atx'; did you mean 'atX'?"},
        {R"("clips": {"Clip": {"length": 1, "objects": {"Ball": {"atX": [[0, 1], [0, 2]]}}}}})",
         "atX: expected keys in the order of time"},
        {R"("clips": {"Clip": {"length": 1, "objects": {"Ball": {"atX": [[0, 1, "inn"]]}}}}})",
         "there is no easing \"inn\"; did you mean 'in'?"},
        {R"("layers": 3})", "layers: expected a list"},
        {R"("layers": [{"start": "A", "states": {"A": {"behaviours": [{"type": "Story"}]}}}]})",
         "there is no class 'Story'"},
    };
    int number = 0;
    for (const Case& each : cases) {
        LogRecorder log;
        const std::string name = format("Wrong{}", number++);
        ContentFolder wrong{{name + ".json", std::string("{\"type\": \"StateMachine\",\n") + each.text}};
        animator.setStates(Asset<StateMachine>(name));
        EXPECT_TRUE(log.has(name + ".json:2: ") && log.has(each.message)) << each.text << "\n" << log.text();
        game.frame(0.5);
        game.frame(0.5);
    }
}
