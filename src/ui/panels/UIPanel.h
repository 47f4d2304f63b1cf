#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "ui/panels/PanelChoice.h"
#include "ui/panels/PopupSettings.h"

class IPanelAnimationHandler;
class UIPanelService;
struct UIPanelReference;

ENUM(PanelStates, Off, TurningOn, On, TurningOff)

// A screen or popup. UIPanelService makes it, shows it and hides it; derived classes override the hooks they need.
//
// OnTurnOn, OnShowCalled, … OnShown        when it is shown, and when its animation is over;
// OnTurnOff, OnHideCalled, … OnHidden      the same when it is hidden. Without an animation OnShown and OnHidden come
//                                          right after the first one.
class UIPanel : public Component {
public:
    static constexpr const char* PopupResult_Cancel = "Cancel";
    static constexpr const char* PopupResult_Confirm = "Confirm";

    PanelID PanelId() const;
    bool HasTag(const std::vector<PanelTag>& anyOf) const;
    bool IgnoreAutoHide() const { return _ignoreAutoHide; }

    PanelStates CurrentState() const { return _state; }
    bool IsAnimating() const { return _state == PanelStates::TurningOn || _state == PanelStates::TurningOff; }
    bool IsPanelClosed() const { return _state == PanelStates::Off; }
    Task<> WaitClosed();
    Event<> OnPanelShown, OnPanelHidden, OnPanelOff;
    bool Locked = false;  // it stays as it is, whoever shows or hides it
    void SetInteractable(bool interactable);

    // What comes after it: others are shown as soon as it is hidden, and it is hidden when a task is done.
    void ThenShow(PanelChoice next, bool pushNavigationState = false);
    void ThenShowOnly(PanelChoice next, bool pushNavigationState = false);
    void HideWhen(Task<> task);

    // As a popup: ShowPopup({.ClearQueue = true}), or wait for what the player says:
    //     if (co_await popup->ShowPopupAsync() == PopupResult_Confirm) …
    // The result is empty when the request is dropped before it was answered.
    void ShowPopup(const PopupSettings& request = {});
    Task<std::string> ShowPopupAsync(PopupSettings request = {}, CancelToken cancelled = {});
    void UI_ClosePopup_Cancel();
    void UI_ClosePopup_Confirm();
    void UI_ClosePopup_Custom(const std::string& result);

protected:
    virtual void OnInit() {}  // once
    virtual void OnTurnOn() {}
    virtual void OnShown() {}
    virtual void OnTurnOff() {}
    virtual void OnHidden() {}
    virtual void OnShowCalled() {}
    virtual void OnHideCalled() {}
    virtual void ApplyPopupSettings(const PopupSettings&) {}

    UIPanelService& PanelService() const { return *_uiPanelService; }

    bool _ignoreAutoHide = false;  // ShowOnly leaves it alone
    bool _disableInputDuringTurnOnTransitions = true, _disableInputDuringTurnOffTransitions = true;
    bool _verboseLogging = false;  // of each change of state

private:
    friend class UIPanelService;
    void Init(UIPanelService& service, const UIPanelReference& reference);
    void Call(void (UIPanel::*hook)());
    void Show();
    void Hide(const std::string& closeResult);
    void TurnOn();
    void TurnOff();
    void Animate(void (IPanelAnimationHandler::*turn)());
    Task<> FinishTurning();
    void Arrive();
    void SwitchTo(PanelStates state);
    Task<> HideAfter(Task<> task);
    void ShowRequest(const PopupSettings& request);
    void ClosePopup(const std::string& result);

    struct Next {
        PanelChoice panels;
        bool only, pushNavigationState;
    };

    UIPanelService* _uiPanelService = nullptr;
    const UIPanelReference* _reference = nullptr;
    Ref<IPanelAnimationHandler> _animationHandler;
    PanelStates _state = PanelStates::Off;
    bool _isActive = false;  // what was asked for last
    Task<> _turning;
    std::vector<Next> _next;
    std::optional<PopupSettings> _visiblePopup;
};

// The base of popups.
class UIPanel_Popup : public UIPanel {};
