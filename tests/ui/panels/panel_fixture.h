#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <memory>

#include "engine/base/error.h"
#include "engine/canvas/group.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"
#include "ui/panels/UIPanelService.h"
#include "ui/panels/UIPanelSettings.h"

// A popup that records which of its hooks are called.
class WitnessPanel : public UIPanel_Popup {
public:
    std::string story;
    std::string heard() { return std::exchange(story, ""); }
    void note(std::string_view what) { story.append(story.empty() ? "" : " ").append(what); }
    bool closesAtOnce = false, fails = false, hearerFails = false;
    std::function<void()> whileHiding;  // called once, when the panel is next hidden

protected:
    void Awake() override {
        on(OnPanelShown, [this] { note("(shown)"); });
        on(OnPanelHidden, [this] {
            note("(hidden)");
            if (hearerFails) throw Error("a hearer's mistake");
        });
        on(OnPanelOff, [this] { note("(off)"); });
    }
    void OnInit() override { note("Init"); }
    void OnTurnOn() override {
        if (fails) throw Error("a mistake");
        note("TurnOn");
    }
    void OnShown() override { note("Shown"); }
    void OnSeen() override { note("Seen"); }
    void OnTurnOff() override { note("TurnOff"); }
    void OnHidden() override { note("Hidden"); }
    void OnShowCalled() override {
        note("ShowCalled");
        if (closesAtOnce) UI_ClosePopup_Confirm();
    }
    void OnHideCalled() override {
        note("HideCalled");
        if (whileHiding) std::exchange(whileHiding, {})();
    }
};

// Sets up the panels A, B and C, from back to front. B has opening and closing animations of 0.2 s. A and C have none,
// and are tagged "Still".
struct PanelTest : testing::Test {
    Game game;
    LogRecorder log;
    ContentFolder content{{
        {"panels/A.json", R"({"components": {"WitnessPanel": {"waitsForOthers": true}}})"},
        {"panels/B.json", R"({"components": {"WitnessPanel": {"waitsForOthers": true}, "UIPanelTweenAnimator": {
            "onOpen": {"animationType": "Fade", "from": 0, "to": 1, "duration": 0.2},
            "onClose": {"animationType": "Fade", "to": 0, "duration": 0.2}}}})"},
        {"panels/C.json", R"({"components": {"WitnessPanel": {"waitsForOthers": true, "ignoreAutoHide": true}}})"},
    }};
    Scope scope{"Test"};
    UIPanelSettings settings;
    std::unique_ptr<UIPanelService> service;
    static constexpr PanelID A = "A", B = "B", C = "C";
    static constexpr PanelTag Still = "Still";

    PanelTest() {
        settings.PanelTemplates = {{A, {Still}}, {B, {}}, {C, {Still}}};
        settings.LoadPanelsOnDemand = true;
    }
    void start() {
        const Scope::Injecting injecting(scope);
        service = std::make_unique<UIPanelService>(settings);
        scope.existing(*service);
        service->Start();
    }
    WitnessPanel& panel(PanelID id) { return dynamic_cast<WitnessPanel&>(*service->LoadPanel(id)); }
    bool isUsable(PanelID id) { return CanvasGroup::allowsUse(panel(id).object()); }
    PanelSet shown() { return service->ActivePanels(); }
};
