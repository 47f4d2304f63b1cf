#pragma once
#include "core/time/GameStateHold.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "presentation/api/InputBlocks.h"
#include "ui/api/PanelID.h"
#include "ui/panels/PopupSettings.h"

class IPanelAnimationHandler;
class UIPanelService;
class WaitingMessage;
struct UIPanelReference;

ENUM(PanelStates, Off, TurningOn, On, TurningOff)

// A screen or popup. UIPanelService makes it, shows it and hides it; derived classes override the hooks they need.
//
// OnTurnOn, OnShowCalled, … OnShown        when it is shown, and when its animation is over;
// OnTurnOff, OnHideCalled, … OnHidden      the same when it is hidden. Without an animation OnShown and OnHidden come
//                                          right after the first one;
// OnSeen                                   between them, once the player has seen it.
//
// Nothing in it can be used before it stands. A finger that aims at a button meanwhile is heard then, unless the panel
// has come unasked.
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

    // A popup is asked for with a message that brings what it shows (OpenedBy.h). When it is its turn,
    // OnShowPopup(const Message&) fills it in and calls ShowPopup, or leaves it when there is nothing to show any more.
    //
    // Its template says when that is. Most come at once, over what is on the screen, and drop all that wait. One that
    // "waitsForOthers" gets its message when the popup before it has closed, so it never overwrites what the player is
    // looking at. A message that is dropped hears of it by its OnNotAsked; with "mustBeSeen" it comes again instead.
    //
    // What cannot wait is done by a second hook, std::optional<Content> OnAsked(const Message&), as soon as the message
    // comes: it grants a reward, or adds to what the popup shows already. OnShowPopup then gets the content that it
    // returns in place of the message; without one there is nothing to show.
    void ShowPopup(const PopupSettings& request = {});

    // The player leaves it, by its X or by the back key, and this says what that means. Most only close.
    virtual void UI_Leave() { UI_ClosePopup_Cancel(); }
    void UI_ClosePopup_Cancel();
    void UI_ClosePopup_Confirm();
    void UI_ClosePopup_Custom(const std::string& result);

protected:
    virtual void OnInit() {}  // once
    virtual void OnTurnOn() {}
    virtual void OnShown() {}
    // Once for each thing that it shows: it has stood for a moment, or the player has answered it before. Whoever would
    // bring it unasked notes here in the save that this was done, so that no way to leave brings it again or loses it.
    virtual void OnSeen() {}
    virtual void OnTurnOff() {}
    virtual void OnHidden() {}
    virtual void OnShowCalled() {}
    virtual void OnHideCalled() {}
    virtual void ApplyPopupSettings(const PopupSettings&) {}

    UIPanelService& PanelService() const { return *_uiPanelService; }
    // There is something else to see from now on. True when nobody has asked for it: then a finger that taps on means
    // what was there before.
    bool NoteAppearance();

    bool _ignoreAutoHide = false;  // ShowOnly leaves it alone
    bool _waitsForOthers = false, _mustBeSeen = false;
    bool _disableInputDuringTurnOnTransitions = true, _disableInputDuringTurnOffTransitions = true;
    bool _verboseLogging = false;  // of each change of state

private:
    friend class PanelLock;
    friend class UIPanelService;
    friend class WaitingMessage;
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
    // Around each showing, for UIPanel_Popup.
    virtual void Borrow() {}
    virtual void GiveBackAtHiding() {}
    virtual void GiveBackWhenOff() {}

    UIPanelService* _uiPanelService = nullptr;
    const UIPanelReference* _reference = nullptr;
    Ref<IPanelAnimationHandler> _animationHandler;
    PanelStates _state = PanelStates::Off;
    bool _isActive = false;     // what was asked for last
    bool _isLocked = false;     // by a PanelLock
    std::string _lockedResult;  // of a Hide that waits
    bool _isClosingPopup = false;
    bool _isSeen = false;
    Task<> _turning, _beingSeen;
    std::optional<PopupSettings> _visiblePopup;
};

// The base of popups. Its template says what it holds for each showing; it gives all back by itself, however it ends.
//     "MyPopup": {"gameState": "GenericWithCurrencyUI", "blocksTouches": true, "publishesClosed": true}
class UIPanel_Popup : public UIPanel {
protected:
    // For one whose state changes while it is shown, or ends earlier.
    void HoldGameState(GameStateTypes state) { _gameStateHold = GameStateHold(state); }
    void ReturnGameState() { _gameStateHold = {}; }

    std::optional<GameStateTypes> _gameState;  // from before OnTurnOn until after OnHideCalled
    bool _blocksTouches = false;               // of the world, until it is out of sight
    bool _publishesClosed = false;             // UIPopupPanelClosedEvent, after OnHideCalled

private:
    void Borrow() final;
    void GiveBackAtHiding() final;
    void GiveBackWhenOff() final { _touchBlock = {}; }

    GameStateHold _gameStateHold;
    InputBlockerHolder _touchBlock;
};
