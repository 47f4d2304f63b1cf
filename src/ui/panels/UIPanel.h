#pragma once
#include "core/time/GameStateHold.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "presentation/api/InputBlocks.h"
#include "ui/api/PanelID.h"
#include "ui/panels/PopupSettings.h"

class IPanelAnimationHandler;
class QueuedPopupMessage;
class UIPanelService;
struct UIPanelReference;

ENUM(PanelStates, Off, TurningOn, On, TurningOff)

// A screen or popup. UIPanelService makes it, shows it and hides it; derived classes override the hooks they need.
//
// OnTurnOn, OnShowCalled       when the panel is shown; OnShown follows when its animation is over;
// OnTurnOff, OnHideCalled      when the panel is hidden; OnHidden follows when its animation is over;
// OnSeen                       in between, once the player has seen the panel.
//
// Without an animation, OnShown comes right after OnTurnOn, and OnHidden right after OnTurnOff.
//
// By default, nothing in the panel can be used while it opens. A press on a button in this time counts once the panel
// is open, unless the panel has come unasked.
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
    bool IsShown() const { return _state == PanelStates::TurningOn || _state == PanelStates::On; }
    Event<> OnPanelShown, OnPanelHidden, OnPanelOff;
    void SetInteractable(bool interactable);

    // Shows the panel as a popup. Most popups are opened by a message that brings what they show (OpenedBy.h). The
    // popup takes the message in its function OnShowPopup(const Message&), which fills the popup in and calls
    // ShowPopup. If there is nothing to show any more, OnShowPopup does nothing.
    //
    // The popup's prefab says when its turn comes. Most popups come at once, over what is on the screen, and the popups
    // that wait are dropped. A popup that "waitsForOthers" gets its message when the popup before it has closed. When a
    // message is dropped, its OnNotAsked is called; if its popup "mustBeSeen", the message comes again instead.
    //
    // Some popups have a second hook for what cannot wait: std::optional<Content> OnAsked(const Message&). It is called
    // as soon as the message comes, and may grant a reward, or add to what the popup shows already. OnShowPopup then
    // gets the returned content in place of the message; without content there is nothing to show.
    void ShowPopup(const PopupSettings& request = {});

    // Called when the player leaves the panel, by its X or by the back key. Most panels only close.
    virtual void UI_Leave() { UI_ClosePopup_Cancel(); }
    void UI_ClosePopup_Cancel();
    void UI_ClosePopup_Confirm();
    void UI_ClosePopup_Custom(const std::string& result);

protected:
    virtual void OnInit() {}  // called once
    virtual void OnTurnOn() {}
    virtual void OnShown() {}
    // Called when the player has seen what the panel shows: after a second, or earlier if the player closes the panel.
    // A panel that comes unasked notes here in the save that it was seen, so that it does not come again.
    virtual void OnSeen() {}
    virtual void OnTurnOff() {}
    virtual void OnHidden() {}
    virtual void OnShowCalled() {}
    virtual void OnHideCalled() {}
    virtual void ApplyPopupSettings(const PopupSettings&) {}

    UIPanelService& PanelService() const { return *_uiPanelService; }
    // Call this when the panel begins to show something else. Returns true when the change comes unasked, through the
    // NewsScheduler or in a panel that "comesUnasked": the next taps may then still mean what was there before.
    bool NoteAppearance();

    bool _ignoreAutoHide = false;  // if set, ShowOnly does not hide the panel
    bool _waitsForOthers = false, _mustBeSeen = false;
    bool _disableInputDuringTurnOnTransitions = true, _disableInputDuringTurnOffTransitions = true;
    bool _verboseLogging = false;  // logs each change of state

private:
    friend class PanelVisibilityLock;
    friend class UIPanelService;
    friend class QueuedPopupMessage;
    void Init(UIPanelService& service, const UIPanelReference& reference);
    void Call(void (UIPanel::*hook)());
    void Show();
    void Hide(const std::string& closeResult);
    void Open();
    void Close(const std::string& closeResult);
    void TurnOn();
    void TurnOff();
    void Animate(void (IPanelAnimationHandler::*turn)());
    Task<> FinishTurning();
    void Arrive();
    Task<> WaitUntilSeen();
    void NoteSeen();
    void SwitchTo(PanelStates state);
    void ShowRequest(const PopupSettings& request);
    // UIPanel_Popup overrides these functions: they take and return what a popup holds while it is shown, such as a
    // game state.
    virtual void Borrow() {}
    virtual void GiveBackAtHiding() {}
    virtual void GiveBackWhenOff() {}

    UIPanelService* _uiPanelService = nullptr;
    const UIPanelReference* _reference = nullptr;
    Ref<IPanelAnimationHandler> _animationHandler;
    PanelStates _state = PanelStates::Off;
    bool _isActive = false;     // whether the last request was to show the panel, not to hide it
    bool _isLocked = false;     // set by a PanelVisibilityLock
    std::string _lockedResult;  // the result of a Hide that waits until the panel is unlocked
    bool _isClosingPopup = false;
    bool _isSeen = false;
    Task<> _turning, _beingSeen;
    std::optional<PopupSettings> _visiblePopup;
};

// The base of popups. The prefab says what the popup holds while it is shown, such as a game state. The popup gives all
// of it back by itself, however it ends.
//     "MyPopup": {"gameState": "GenericWithCurrencyUI", "blocksTouches": true, "publishesClosed": true}
class UIPanel_Popup : public UIPanel {
protected:
    // These functions are for popups whose game state changes or ends while they are shown.

    void HoldGameState(GameStateTypes state) { _gameStateHold = GameStateHold(state); }
    void ReturnGameState() { _gameStateHold = {}; }

    std::optional<GameStateTypes> _gameState;  // held from before OnTurnOn until after OnHideCalled
    bool _blocksTouches = false;               // blocks touches of the world until the popup is out of sight
    bool _publishesClosed = false;             // publishes UIPopupPanelClosedEvent after OnHideCalled

private:
    void Borrow() final;
    void GiveBackAtHiding() final;
    void GiveBackWhenOff() final { _touchBlock = {}; }

    GameStateHold _gameStateHold;
    InputBlockerHolder _touchBlock;
};
