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

// A screen or popup. UIPanelService creates it, shows it and hides it; derived classes override the hooks that they
// need:
//
//   OnTurnOn, OnShowCalled     the panel is being shown
//   OnShown                    the opening animation has finished
//   OnSeen                     the player has seen the panel
//   OnTurnOff, OnHideCalled    the panel is being hidden
//   OnHidden                   the closing animation has finished
//
// Without an animation, OnShown is called right after OnTurnOn, and OnHidden right after OnTurnOff.
//
// By default, nothing in the panel can be used while it opens. If the player presses a button during this time, the
// button is clicked once the panel is open, unless the panel opened by itself.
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

    // Shows the panel as a popup. Most popups are opened by a message that carries their content (OpenedBy.h). The
    // popup receives the message in OnShowPopup(const Message&), which fills in the popup and calls ShowPopup. If there
    // is nothing to show any more, OnShowPopup does nothing.
    //
    // Most popups open immediately, over whatever is on the screen, and clear the popup queue. A popup whose prefab
    // sets "waitsForOthers" is queued while another popup is open, and receives its message when its turn comes.
    //
    // When a queued message is dropped, its OnNotAsked is called, if it has one. If the popup's prefab sets
    // "mustBeSeen", clearing the queue does not drop the message, but delays it.
    //
    // Some popups have a second hook, for work that cannot wait: std::optional<Content> OnAsked(const Message&). It is
    // called as soon as the message arrives, and may grant a reward, or update the popup if it is already open.
    // OnShowPopup then receives the returned content instead of the message. If OnAsked returns no content, OnShowPopup
    // is not called.
    void ShowPopup(const PopupSettings& request = {});

    // Called when the player closes the panel with its X or the back key. By default, the panel just closes.
    virtual void UI_Leave() { UI_ClosePopup_Cancel(); }
    void UI_ClosePopup_Cancel();
    void UI_ClosePopup_Confirm();
    void UI_ClosePopup_Custom(const std::string& result);

protected:
    virtual void OnInit() {}  // called once, when the panel is created
    virtual void OnTurnOn() {}
    virtual void OnShown() {}
    // Called when the player has seen the panel: after a second, or earlier if the player closes it. A panel that opens
    // by itself overrides this to save that it was seen, so that it does not open again.
    virtual void OnSeen() {}
    virtual void OnTurnOff() {}
    virtual void OnHidden() {}
    virtual void OnShowCalled() {}
    virtual void OnHideCalled() {}
    virtual void ApplyPopupSettings(const PopupSettings&) {}

    UIPanelService& PanelService() const { return *_uiPanelService; }
    // Call this when the panel's content changes. Returns true if the change was unprompted: the next taps may then
    // still be meant for the previous content. A change is unprompted if no player action caused it, and either the
    // NewsScheduler made it or the panel has "comesUnasked" set.
    bool NoteAppearance();

    bool _ignoreAutoHide = false;  // if set, ShowOnly does not hide the panel
    bool _waitsForOthers = false, _mustBeSeen = false;
    bool _disableInputDuringTurnOnTransitions = true, _disableInputDuringTurnOffTransitions = true;
    bool _verboseLogging = false;  // logs every state change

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
    // UIPanel_Popup overrides these functions to acquire and release what a popup holds while it is shown, such as a
    // game state.
    virtual void Borrow() {}
    virtual void GiveBackAtHiding() {}
    virtual void GiveBackWhenOff() {}

    UIPanelService* _uiPanelService = nullptr;
    const UIPanelReference* _reference = nullptr;
    Ref<IPanelAnimationHandler> _animationHandler;
    PanelStates _state = PanelStates::Off;
    bool _isActive = false;     // whether the most recent request was to show the panel, not to hide it
    bool _isLocked = false;     // set by a PanelVisibilityLock
    std::string _lockedResult;  // the close result of a Hide that is pending until the panel is unlocked
    bool _isClosingPopup = false;
    bool _isSeen = false;
    Task<> _turning, _beingSeen;
    std::optional<PopupSettings> _visiblePopup;
};

// Base class of popups. The prefab sets what the popup holds while it is shown, such as a game state. All of it is
// released automatically when the popup closes.
//     "MyPopup": {"gameState": "GenericWithCurrencyUI", "blocksTouches": true, "publishesClosed": true}
class UIPanel_Popup : public UIPanel {
protected:
    // These functions set and release the game state at any time. Most popups only need `_gameState`.

    void HoldGameState(GameStateTypes state) { _gameStateHold = GameStateHold(state); }
    void ReturnGameState() { _gameStateHold = {}; }

    std::optional<GameStateTypes> _gameState;  // held from before OnTurnOn until after OnHideCalled
    bool _blocksTouches = false;               // blocks touches in the world until the closing animation has finished
    bool _publishesClosed = false;             // publishes UIPopupPanelClosedEvent after OnHideCalled

private:
    void Borrow() final;
    void GiveBackAtHiding() final;
    void GiveBackWhenOff() final { _touchBlock = {}; }

    GameStateHold _gameStateHold;
    InputBlockerHolder _touchBlock;
};
