#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "panel_fixture.h"
#include "ui/maker/PanelBackStack.h"
#include "ui/maker/PanelFlow.h"
#include "ui/panels/UIPanelTweenAnimator.h"

CONTENT(WitnessPanel, BASE(UIPanel_Popup))

TEST_F(PanelTest, HooksComeInOrderWithAndWithoutAnAnimation) {
    start();
    const struct {
        PanelID id;
        const char *show, *hide;
    } cases[] = {{A, "Init TurnOn Shown (shown) ShowCalled", "TurnOff Hidden (off) (hidden) HideCalled"},
                 {B, "Init TurnOn (shown) ShowCalled | Shown", "TurnOff (hidden) HideCalled | Hidden (off)"}};
    for (const auto& [id, show, hide] : cases) {
        SCOPED_TRACE(id.ToString());
        WitnessPanel& panel = this->panel(id);
        const auto turn = [&] {
            if (!panel.IsAnimating()) return;
            EXPECT_FALSE(isUsable(id));
            panel.note("|");
            game.run(0.3);
        };
        service->Show(id);
        turn();
        EXPECT_EQ(panel.heard(), show);
        EXPECT_EQ(panel.CurrentState(), PanelStates::On);
        service->Show(id);
        EXPECT_EQ(panel.heard(), "");

        service->Hide(id);
        turn();
        EXPECT_EQ(panel.heard(), hide);
        EXPECT_TRUE(panel.IsPanelClosed());
        EXPECT_FALSE(panel.object().active());
        service->Hide(id);
        EXPECT_EQ(panel.heard(), "");
    }
    EXPECT_EQ(log.text(), "");
}

// Tries all sequences of five steps: show, hide, a short wait or a long wait. In the end, the panel must be in the
// state that was requested last, and must be usable.
TEST_F(PanelTest, TheLastRequestCounts) {
    start();
    enum { Show, Hide, WaitALittle, WaitLong, Ways };
    for (PanelID id : {A, B}) {
        WitnessPanel& panel = this->panel(id);
        for (int story = 0; story < Ways * Ways * Ways * Ways * Ways; ++story) {
            bool isWanted = panel.CurrentState() == PanelStates::On;
            std::string steps;
            for (int rest = story, i = 0; i < 5; ++i, rest /= Ways) {
                steps += "shw."[rest % Ways];
                if (rest % Ways == Show) service->Show(id);
                if (rest % Ways == Hide) service->Hide(id);
                if (rest % Ways == WaitALittle) game.frame(0.12);
                if (rest % Ways == WaitLong) game.run(0.3);
                if (rest % Ways <= Hide) isWanted = rest % Ways == Show;
            }
            game.run(0.3);
            ASSERT_EQ(panel.CurrentState(), isWanted ? PanelStates::On : PanelStates::Off) << id.ToString() << steps;
            ASSERT_EQ(panel.object().active(), isWanted) << steps;
            ASSERT_TRUE(isUsable(id)) << steps;
            ASSERT_EQ(panel.object().get<CanvasGroup>()->alpha(), id == B && !isWanted ? 0 : 1) << steps;
        }
    }
}

// In OnSeen, panels save that the player has seen their announcement. It must be called once: a second after the panel
// was shown, or earlier if the player closes the fully open panel.
TEST_F(PanelTest, ItIsSeenOnceWhenItHasStoodForAMomentOrWasAnswered) {
    start();
    WitnessPanel& panel = this->panel(B);
    const struct {
        const char* what;
        double stands;
        bool isAnswered;
        int timesSeen;
    } cases[] = {{"it stays", 1.1, false, 1},
                 {"it is answered after long", 3, true, 1},
                 {"it is answered at once", 0.4, true, 1},
                 {"it is taken away at once", 0.4, false, 0},
                 {"it has gone before it stood", 0.1, true, 0}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        service->Show(B);
        panel.heard();
        game.run(each.stands);
        const auto hide = [&] { service->Hide(B); };
        if (each.isAnswered) {
            const auto acting = Pointer::current().act();
            hide();
        } else {
            hide();
        }
        game.run(2);
        const std::string story = panel.heard();
        int timesSeen = 0;
        for (size_t at = 0; (at = story.find("Seen", at)) != story.npos; ++at) ++timesSeen;
        EXPECT_EQ(timesSeen, each.timesSeen) << story;
        EXPECT_TRUE(timesSeen == 0 || story.find("Seen") < story.find("TurnOff"))
            << "while it still knows what it shows";
    }
}

// A tap on a button during the opening animation takes effect when the animation ends, unless it was probably meant for
// what was there before, or would buy something.
TEST_F(PanelTest, ATapOnWhatOpensCountsAsSoonAsItStands) {
    const ContentFolder withButtons{{{"panels/B.json", R"({
        "components": {"WitnessPanel": {}, "UIPanelTweenAnimator": {
            "onOpen": {"animationType": "Fade", "from": 0, "to": 1, "duration": 0.3},
            "onClose": {"animationType": "Fade", "to": 0, "duration": 0.1}}},
        "children": [
            {"name": "Skip", "components": {"Image": {}, "Button": {"changesLook": false}}},
            {"name": "Collect", "components": {"Rectangle": {"anchor": "Bottom", "size": [400, 200]}, "Image": {}, "Button": {}}},
            {"name": "Buy", "components": {"Rectangle": {"anchor": "Top", "size": [400, 200]}, "Image": {}, "Button": {}, "PaidButton": {}}}
        ]})"}}};
    Screen::current().resize({540, 960});
    constexpr Vec2 collect{270, 50}, buy{270, 910}, beside{100, 500};
    start();
    SceneObject& object = panel(B).object();
    Pointer& finger = Pointer::current();
    const auto tap = [&](
                         Vec2 at, const std::function<void()>& inTheLastFrame = [] {}) {
        finger.press(at);
        game.frame(0.05);
        finger.release();
        inTheLastFrame();
        game.frame(0.05);
    };
    const auto show = [&] { service->Show(B); };
    const struct {
        const char* finger;
        std::function<void()> before;
        Vec2 place;
        const char* pressed;
    } cases[] = {
        {"rests", show, collect, "Collect"},
        {"has asked for the panel elsewhere", [&] { tap(beside, show); }, collect, "Collect"},
        {"taps twice where it has asked for it", [&] { tap(collect, show); }, collect, ""},
        {"taps anywhere", show, beside, ""},
        {"meets a price", show, buy, ""},
    };
    std::string pressed;
    struct Listener : LivingObject {
        ~Listener() override { end(); }
        using LivingObject::on;
    } listener;
    for (Button* each : object.allBelow<Button>())
        listener.on(each->onClick, [&pressed, each] { pressed += each->object().name; });
    for (const auto& each : cases) {
        SCOPED_TRACE(each.finger);
        game.run(4);
        pressed.clear();
        each.before();
        tap(each.place);
        EXPECT_EQ(panel(B).CurrentState(), PanelStates::TurningOn);
        EXPECT_EQ(pressed, "");
        game.run(0.3);
        EXPECT_EQ(pressed, each.pressed);
        service->Hide(B);
    }

    settings.PanelTemplates[1].comesUnasked = true;
    for (const auto& [seconds, seen] : {std::pair(0.0, ""), {0.2, ""}, {0.6, "Collect"}}) {
        SCOPED_TRACE(format("unasked, {} s before", seconds));
        game.run(4);
        pressed.clear();
        show();
        while (panel(B).CurrentState() != PanelStates::On && seconds > 0.3) game.frame(0.02);
        game.run(std::max(seconds - 0.3, 0.01));
        tap(collect);
        game.run(0.3);
        EXPECT_EQ(pressed, seen);
        service->Hide(B);
    }
}

TEST_F(PanelTest, ATapOnWhatLeavesMeansWhatLiesBehind) {
    const ContentFolder withButtons{
        {"panels/A.json", R"({"components": {"WitnessPanel": {}}, "children": [{"name": "Behind", "components": {
            "Rectangle": {"anchor": "Bottom", "size": [400, 200]}, "Image": {}, "Button": {}}}]})"},
        {"panels/B.json", R"({
            "components": {"WitnessPanel": {}, "UIPanelTweenAnimator": {
                "onClose": {"animationType": "Fade", "to": 0, "duration": 0.2}}},
            "children": [{"name": "Close", "components": {"Image": {}, "Button": {}}}]})"}};
    Screen::current().resize({540, 960});
    constexpr Vec2 button{270, 50}, beside{270, 900};
    start();
    service->Show(A);
    int taps = 0;
    struct Listener : LivingObject {
        ~Listener() override { end(); }
        using LivingObject::on;
    } listener;
    listener.on(panel(A).object().allBelow<Button>().at(0)->onClick, [&] { ++taps; });
    listener.on(panel(B).object().allBelow<Button>().at(0)->onClick, [&] { service->Hide(B); });
    Pointer& finger = Pointer::current();
    const auto move = [&](Vec2 from, Vec2 to) {
        finger.press(from);
        game.frame(0.02);
        finger.move(to);
        game.frame(0.02);
        finger.release();
        game.frame(0.02);
    };
    const struct {
        const char* finger;
        Vec2 closesAt, from, to;
        int taps;
    } cases[] = {
        {"taps", beside, button, button, 1},
        {"taps on and on", button, button, button, 0},
        {"wipes over it", beside, button, button + Vec2{30, 0}, 0},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.finger);
        game.run(4);
        taps = 0;
        service->Show(B);
        game.run(0.1);
        move(each.closesAt, each.closesAt);
        ASSERT_EQ(panel(B).CurrentState(), PanelStates::TurningOff);
        move(each.from, each.to);
        EXPECT_EQ(taps, 0);
        game.run(0.3);
        EXPECT_EQ(taps, each.taps);
    }
}

TEST_F(PanelTest, AnAnimatorMovesThemToo) {
    const ContentFolder moved{{
        {"panels/A.json", R"({"components": {"WitnessPanel": {}, "Animator": {"states": "Panel"}}})"},
        {"panels/C.json", R"({"components": {"WitnessPanel": {}, "Animator": {}}})"},
        {"Panel.json", R"({"type": "StateMachine", "parameters": {"Enabled": false}, "clips": {
            "In": {"length": 0.3, "objects": {".": {"alpha": [[0, 0], [0.3, 1]]}}},
            "Out": {"length": 0.2, "objects": {".": {"alpha": [[0, 1], [0.2, 0]]}}}
        }, "layers": [{"start": "Out", "states": {
            "In": {"clip": "In", "loop": false, "next": [{"to": "Out", "when": ["!Enabled"], "fade": 0}]},
            "Out": {"clip": "Out", "loop": false, "next": [{"to": "In", "when": ["Enabled"], "fade": 0}]}
        }}]})"},
    }};
    start();
    for (int i = 0; i < 2; ++i) {
        const UIPanel& panel = *service->Show(A);
        game.run(0.25);
        EXPECT_EQ(panel.CurrentState(), PanelStates::TurningOn);
        game.run(0.15);
        EXPECT_EQ(panel.CurrentState(), PanelStates::On);
        service->Hide(A);
        game.run(0.15);
        EXPECT_EQ(panel.CurrentState(), PanelStates::TurningOff);
        game.run(0.15);
        EXPECT_EQ(panel.CurrentState(), PanelStates::Off);
    }
    EXPECT_EQ(service->Show(C)->CurrentState(), PanelStates::On) << "an animator without clips has nothing to wait for";
    EXPECT_EQ(log.text(), "");
}

TEST_F(PanelTest, PanelsAreMadeOnceAndLieInTheOrderOfTheSettings) {
    start();
    EXPECT_EQ(service->GetPanel(C), nullptr);
    UIPanel* c = service->Show(C);
    UIPanel* a = service->Show(A);
    EXPECT_EQ(service->Show(C), c);
    EXPECT_EQ(service->GetPanel<WitnessPanel>(), c);
    EXPECT_LT(a->object().get<Canvas>()->order(), c->object().get<Canvas>()->order());
    EXPECT_TRUE(service->PanelIsActive(C));
    EXPECT_FALSE(service->PanelIsActive(B));
}

TEST_F(PanelTest, WithoutDemandAllAreMadeAtTheStart) {
    settings.LoadPanelsOnDemand = false;
    settings.StartupPanel = B;
    start();
    EXPECT_EQ(service->GetPanels<WitnessPanel>().size(), 3u);
    EXPECT_EQ(shown(), PanelSet{B});
}

TEST_F(PanelTest, GroupsAreShownAndHiddenTogether) {
    start();
    EXPECT_EQ(service->Show(Still), service->GetPanel(A));
    EXPECT_EQ(shown(), (PanelSet{A, C}));
    service->ShowOnly(B);
    EXPECT_EQ(shown(), (PanelSet{C, B})) << "C takes no part in that";
    service->Show(A);
    service->HideTaggedExcept(Still, C);
    EXPECT_EQ(shown(), (PanelSet{C, B}));
    service->HideAllExcept(B);
    EXPECT_EQ(shown(), PanelSet{B});
    service->Show(Still);
    service->HideAll();
    EXPECT_EQ(shown(), PanelSet());
}

TEST_F(PanelTest, OneCanLeadToTheNext) {
    start();
    ThenShow(*service->Show(B), A);
    service->Hide(B);
    EXPECT_EQ(shown(), PanelSet{A}) << "while the other one still goes";
    service->Show(B);
    service->Hide(B);
    service->Hide(A);
    service->Show(B);
    EXPECT_EQ(shown(), PanelSet{B}) << "only once";

    HideWhen(*service->GetPanel(B), WaitClosed(*service->GetPanel(A)));
    game.run(0.1);
    EXPECT_EQ(shown(), PanelSet());
}

TEST_F(PanelTest, TheHistoryLeadsBack) {
    settings.StartupPanel = A;
    start();
    scope.service<PanelBackStack>();
    PanelBackStack& history = scope.get<PanelBackStack>();
    history.Start();
    ThenShow(*service->Show(B), C, &history);
    service->Hide(B);
    service->ShowOnly(B);
    history.PushNavigationState();
    EXPECT_EQ(history.NavigateBack(), (PanelSet{A, C}));
    EXPECT_EQ(shown(), (PanelSet{C, A}));
    history.TransitionMultiple({B}, {A, B, C}, true);
    EXPECT_EQ(shown(), PanelSet{B});
    EXPECT_EQ(history.NavigateBackTo(Still), (PanelSet{A, C}));
    EXPECT_EQ(history.NavigateBackTo(B), PanelSet{A}) << "nowhere: the oldest state";
    EXPECT_EQ(shown(), PanelSet{A});
    EXPECT_EQ(log.text(), "");
    history.NavigateBack();
    EXPECT_TRUE(log.has("No panel sets pushed to navigation"));
}

TEST_F(PanelTest, WhatCannotBeShownIsLoggedAndLeavesTheRestAlone) {
    ContentFolder damaged{{
        {"panels/A.json", R"({"components": {"WitnessPanel": {}}})"},
        {"panels/NoPanel.json", R"({"components": {"Canvas": {}}})"},
        {"panels/NoService.json", R"({"children": [{"components": {"UIPanelNavigation": {}}}]})"},
        {"panels/NoTarget.json", R"({"components": {"WitnessPanel": {}, "UIPanelTweenAnimator": {
            "onOpen": {"targetPath": "Windwo", "animationType": "Fade"}}}})"},
    }};
    settings.PanelTemplates = {{A, {}}, {"Missing", {}}, {"NoPanel", {}}, {"NoTarget", {}}};
    start();
    service->Show(A);
    const struct {
        PanelID id;
        const char* problem;
    } cases[] = {{"Unknown", "Could not find any panel with id: Unknown"},
                 {"Missing", "panels/Missing"},
                 {"NoPanel", "NoPanel cannot be made: its prefab has no UIPanel"}};
    for (const auto& [id, problem] : cases) {
        EXPECT_EQ(service->Show(id), nullptr);
        EXPECT_TRUE(log.has(problem)) << log.text();
    }
    EXPECT_EQ(shown(), PanelSet{A});

    service->Show(PanelID("NoTarget"));
    EXPECT_TRUE(log.has("NoTarget.json:2: onOpen: Could not find target gameobject at path 'Windwo'")) << log.text();
    game.run(2);
    EXPECT_TRUE(isUsable("NoTarget"));
}

TEST(PanelSettings, NamesWhatIsWrongInThem) {
    Game game;
    LogRecorder log;
    const ContentFolder content{{{"Settings.json", R"({"type": "UIPanelSettings", "PanelTemplates": [
        {"panelID": "A"},
        {"panelID": "  "},
        {"panelID": "A"}]})"}}};
    ASSERT_TRUE(Asset<UIPanelSettings>("Settings"));
    EXPECT_TRUE(log.has("Settings.json:3: a panel has no assigned panel id")) << log.text();
    EXPECT_TRUE(log.has("Settings.json:4: Duplicate panel ids")) << log.text();
}
