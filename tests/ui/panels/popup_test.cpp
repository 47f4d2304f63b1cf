#include "engine/canvas/label.h"
#include "panel_fixture.h"
#include "ui/maker/PanelFlow.h"

struct PopupTest : PanelTest {
    // Requests popups, and records their results.
    struct Caller : LivingObject {
        std::string told;
        ~Caller() override { end(); }
        PopupSettings request(char name, bool clearsQueue = false) {
            return {
                .OnClosed = callback([this, name](const std::string& result) { told += name + ("=" + result + " "); }),
                .ClearQueue = clearsQueue};
        }
        Task<> ask(UIPanel* popup, CancelToken cancelled) {
            told += "answer=" + co_await ShowPopupAsync(*popup, {}, cancelled);
        }
        std::string heard() { return std::exchange(told, ""); }
    } caller;
    PopupTest() { start(); }
    void ask(PanelID id, char name, bool clearsQueue = false) {
        panel(id).ShowPopup(caller.request(name, clearsQueue));
    }
};

TEST_F(PopupTest, TheyWaitForOneAnother) {
    ask(A, '1');
    ask(B, '2');
    ask(A, '3');
    EXPECT_EQ(shown(), PanelSet{A});
    panel(A).UI_ClosePopup_Confirm();
    EXPECT_EQ(shown(), PanelSet{B});
    panel(B).UI_ClosePopup_Custom("Later");
    EXPECT_EQ(shown(), PanelSet{A});
    EXPECT_EQ(caller.heard(), "1=Confirm 2=Later ");
    service->HideAll();
    EXPECT_EQ(caller.heard(), "3=Cancel ");
    EXPECT_FALSE(service->AnyPopupIsActive());
}

TEST_F(PopupTest, WhenAllAreHiddenNoneComesAfterThem) {
    ask(C, '1');
    ask(A, '2');
    ask(B, '3');
    service->HideAll();
    EXPECT_EQ(shown(), PanelSet());
    EXPECT_EQ(caller.heard(), "1=Cancel 2= 3= ");
}

TEST_F(PopupTest, OneThatClearsTheQueueComesAtOnce) {
    ask(A, '1');
    ask(C, '2');
    ask(B, '3', true);
    EXPECT_EQ(shown(), (PanelSet{A, B}));
    EXPECT_EQ(caller.heard(), "2= ") << "dropped";
    ask(C, '4');
    service->Hide(A);
    EXPECT_EQ(shown(), (PanelSet{B, C}));
    EXPECT_EQ(caller.heard(), "1=Cancel ");
}

TEST_F(PopupTest, EveryCallerIsAnswered) {
    ask(A, '1');
    ask(A, '2', true);
    EXPECT_EQ(caller.heard(), "1= ") << "another request takes the place of the first";
    service->Hide(A);
    EXPECT_EQ(caller.heard(), "2=Cancel ");

    panel(A).hearerFails = true;
    ask(A, '2');
    service->Hide(A);
    EXPECT_TRUE(log.has("a hearer's mistake"));
    EXPECT_EQ(caller.heard(), "2=Cancel ");

    PanelVisibilityLock::SetLocked(panel(A), true);
    ask(A, '3');
    ask(C, '4');
    EXPECT_EQ(shown(), (PanelSet{A, C})) << "a popup that cannot come holds nobody up";
    EXPECT_EQ(caller.heard(), "3= ");

    ask(B, '5');
    service->RemovePanelFromPopupQueue(B);
    EXPECT_EQ(caller.heard(), "5= ");
    service->Hide(C);
    EXPECT_FALSE(service->PanelIsActive(B));
    EXPECT_EQ(caller.heard(), "4=Cancel ");

    panel(C).closesAtOnce = true;
    ask(C, '6');
    EXPECT_EQ(caller.heard(), "6=Confirm ");

    panel(B).fails = true;
    ask(B, '7');
    game.run(0.3);
    EXPECT_TRUE(log.has("[B] a mistake"));
    EXPECT_TRUE(isUsable(B)) << "it can at least be closed";
    service->Hide(B);
    EXPECT_EQ(caller.heard(), "7=Cancel ");
}

TEST_F(PopupTest, ACallerThatFailsHoldsNobodyUp) {
    struct Clumsy : LivingObject {
        ~Clumsy() override { end(); }
        using LivingObject::callback;
        void Fail(const std::string&) { throw Error("a caller's mistake"); }
    } clumsy;
    const PopupSettings request{.OnClosed = clumsy.callback(&Clumsy::Fail)};
    panel(A).ShowPopup(request);
    panel(B).ShowPopup(request);
    ask(B, '1');
    ask(C, '2', true);
    EXPECT_EQ(caller.heard(), "1= ") << "dropped, as the one before it";
    service->HideAll();
    EXPECT_EQ(caller.heard(), "2=Cancel ");
    EXPECT_TRUE(shown().empty());
    EXPECT_TRUE(log.has("[A] a caller's mistake"));
}

// A popup must finish closing before the next one opens, so that it can first undo its changes.
TEST_F(PopupTest, OneLeavesBeforeTheNextOneComes) {
    struct Clerk : LivingObject {
        WitnessPanel* panel;
        ~Clerk() override { end(); }
        using LivingObject::callback;
        void Again(const std::string&) { panel->ShowPopup(); }
    } clerk;
    clerk.panel = &panel(A);
    clerk.panel->ShowPopup({.OnClosed = clerk.callback(&Clerk::Again)});
    clerk.panel->heard();
    service->Hide(A);
    EXPECT_EQ(clerk.panel->heard(), "TurnOff Hidden (off) (hidden) HideCalled TurnOn Shown (shown) ShowCalled");
    EXPECT_EQ(shown(), PanelSet{A});
}

TEST_F(PopupTest, AnswersCanBeAwaited) {
    run(caller.ask(&panel(A), {}));
    game.frame(0.1);
    panel(A).UI_ClosePopup_Confirm();
    game.frame(0.1);
    EXPECT_EQ(caller.heard(), "answer=Confirm");

    Cancellation cancellation;
    run(caller.ask(&panel(A), cancellation));
    game.frame(0.1);
    cancellation.cancel();
    game.frame(0.1);
    EXPECT_EQ(caller.heard(), "answer=");
    EXPECT_EQ(shown(), PanelSet{A}) << "only the caller has gone";
}

TEST_F(PopupTest, ARequestMayBringItsOwnTexts) {
    const ContentFolder content{{
        {"Texts.csv", "Key\tEnglish\nUsual\tReally?\nGift\tFor [0]\n"},
        {"settings/localisation/LocManagerSettings.json", R"({"type": "LocManagerSettings", "LocTables": ["Texts"]})"},
        {"panels/A.json", R"({"components": {"UIPanel_TextPopup": {"popupTitle": "Title"}}, "children": [
            {"name": "Title", "components": {"Label": {"key": "Usual"}, "UILocLabelTextMesh": {}}}]})"},
    }};
    UIPanel* popup = service->LoadPanel(A);
    const auto title = [&] { return popup->object().child("Title")->get<Label>()->text(); };
    for (const auto& [request, text] :
         {std::pair(PopupSettings{}, "Really?"),
          std::pair(PopupSettings{.TitleLocData = LocStruct(LocID("Gift"), {"you"})}, "For you"),
          std::pair(PopupSettings{}, "Really?")}) {
        popup->ShowPopup(request);
        EXPECT_EQ(title(), text);
        service->Hide(A);
    }
}

TEST_F(PopupTest, OneThatAsksForItselfWhileItClosesAnswersTheRequestThatWasShown) {
    ask(A, '1');
    panel(A).whileHiding = [&] { ask(A, '2'); };
    panel(A).UI_ClosePopup_Confirm();
    EXPECT_EQ(caller.heard(), "1=Confirm ");
    EXPECT_EQ(shown(), PanelSet{A});
    panel(A).UI_ClosePopup_Cancel();
    EXPECT_EQ(caller.heard(), "2=Cancel ");
}

TEST_F(PopupTest, OneThatIsHiddenWhileLockedGoesWithTheLock) {
    ask(A, '1');
    PanelVisibilityLock::SetLocked(panel(A), true);
    panel(A).UI_ClosePopup_Confirm();
    PanelVisibilityLock::SetLocked(panel(A), false);
    EXPECT_FALSE(panel(A).object().active());
    EXPECT_EQ(caller.heard(), "1=Confirm ");
}
