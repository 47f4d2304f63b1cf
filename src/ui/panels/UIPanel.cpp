#include "ui/panels/UIPanel.h"

#include <algorithm>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/base/attempt.h"
#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "engine/canvas/group.h"
#include "engine/input/pointer.h"
#include "presentation/input/InputService.h"
#include "ui/api/PanelMessages.h"
#include "ui/panels/AnimatorPanelAnimationHandler.h"
#include "ui/panels/UIPanelService.h"
#include "ui/panels/UIPanelSettings.h"

CONTENT(UIPanel, "ignoreAutoHide", _ignoreAutoHide, "waitsForOthers", _waitsForOthers, "mustBeSeen", _mustBeSeen,
        "disableInputDuringTurnOnTransitions", _disableInputDuringTurnOnTransitions,
        "disableInputDuringTurnOffTransitions", _disableInputDuringTurnOffTransitions, "verboseLogging",
        _verboseLogging, ACTION(UI_Leave), ACTION(UI_ClosePopup_Cancel), ACTION(UI_ClosePopup_Confirm),
        ACTION(UI_ClosePopup_Custom))

CONTENT(UIPanel_Popup, BASE(UIPanel), "gameState", _gameState, "blocksTouches", _blocksTouches, "publishesClosed",
        _publishesClosed)

static constexpr double SecondsToSee = 1;

PanelID UIPanel::PanelId() const { return _reference->panelID; }

bool UIPanel::HasTag(const std::vector<PanelTag>& anyOf) const { return _reference->HasTag(anyOf); }

void UIPanel::Init(UIPanelService& service, const UIPanelReference& reference) {
    _uiPanelService = &service;
    _reference = &reference;
    if (_disableInputDuringTurnOnTransitions || _disableInputDuringTurnOffTransitions) {
        if (!object().get<CanvasGroup>()) object().add<CanvasGroup>();
    }
    _animationHandler = object().get<IPanelAnimationHandler>();
    if (!_animationHandler && object().get<Animator>())
        _animationHandler = &object().add<AnimatorPanelAnimationHandler>();
    Call(&UIPanel::OnInit);
}

// Runs one step of showing or hiding, and logs any exception. An error in a panel or callback must not leave the panel
// half open, or block the popup queue.
template <class Step>
static void Try(const UIPanel& panel, Step step) {
    attempt(step, panel.PanelId().ToString());
}

void UIPanel::Call(void (UIPanel::*hook)()) {
    Try(*this, [&] { (this->*hook)(); });
}

void UIPanel::SetInteractable(bool interactable) {
    if (auto* group = object().get<CanvasGroup>()) group->setInteractable(interactable);
}

void UIPanel::Show() {
    if (std::exchange(_isActive, true)) return;
    if (!_isLocked) Open();
}

void UIPanel::Hide(const std::string& closeResult) {
    if (!std::exchange(_isActive, false)) return;
    if (_isLocked)
        _lockedResult = closeResult;
    else
        Close(closeResult);
}

void UIPanel::Open() {
    TurnOn();
    OnPanelShown();
    Call(&UIPanel::OnShowCalled);
}

void UIPanel::Close(const std::string& closeResult) {
    if (_state == PanelStates::On && Pointer::current().isActing()) NoteSeen();
    _beingSeen = {};
    // Take the request out first, because the listeners called below may request this popup again.
    const auto answered = std::exchange(_visiblePopup, std::nullopt);
    const bool wasClosingPopup = std::exchange(_isClosingPopup, _isClosingPopup || answered);
    TurnOff();
    OnPanelHidden();
    Call(&UIPanel::OnHideCalled);
    Call(&UIPanel::GiveBackAtHiding);
    _isClosingPopup = wasClosingPopup;
    if (!answered) return;
    if (!_visiblePopup) _uiPanelService->ShowNextPopup();  // now that this popup has released its game state
    Try(*this, [&] { answered->OnClosed(closeResult); });
}

bool UIPanel::NoteAppearance() {
    ++_uiPanelService->_appearances;
    const bool isAsked = Pointer::current().isActing() && !_uiPanelService->_isShowingNext;
    return !isAsked && (_uiPanelService->_isShowingUnasked || _reference->comesUnasked);
}

void UIPanel::TurnOn() {
    SwitchTo(PanelStates::TurningOn);
    const bool isSurprise = NoteAppearance();
    _beingSeen = WaitUntilSeen();
    Call(&UIPanel::Borrow);
    object().setActive(true);
    if (_disableInputDuringTurnOnTransitions) {
        CanvasGroup& group = *object().get<CanvasGroup>();
        isSurprise ? group.setInteractable(false) : group.setOpening();
        group.appear(isSurprise ? Sight::Unasked : Sight::Expected);
    }
    Call(&UIPanel::OnTurnOn);
    if (_state == PanelStates::TurningOn) Animate(&IPanelAnimationHandler::TurnOn);
}

void UIPanel::TurnOff() {
    SwitchTo(PanelStates::TurningOff);
    if (_disableInputDuringTurnOffTransitions) object().get<CanvasGroup>()->setLeaving();
    Call(&UIPanel::OnTurnOff);
    if (_state == PanelStates::TurningOff) Animate(&IPanelAnimationHandler::TurnOff);
}

void UIPanel::Animate(void (IPanelAnimationHandler::*turn)()) {
    _turning = {};
    if (_animationHandler) ((*_animationHandler).*turn)();
    if (_animationHandler && _animationHandler->IsTurning())
        _turning = FinishTurning();
    else
        Arrive();
}

Task<> UIPanel::FinishTurning() {
    co_await until([this] { return !_animationHandler || !_animationHandler->IsTurning(); });
    Arrive();
}

void UIPanel::Arrive() {
    if (_state == PanelStates::TurningOn) {
        SwitchTo(PanelStates::On);
        SetInteractable(true);
        Call(&UIPanel::OnShown);
    } else {
        SwitchTo(PanelStates::Off);
        SetInteractable(true);
        object().setActive(false);
        GiveBackWhenOff();
        Call(&UIPanel::OnHidden);
        OnPanelOff();
    }
}

Task<> UIPanel::WaitUntilSeen() {
    _isSeen = false;
    co_await seconds(SecondsToSee);
    NoteSeen();
}

void UIPanel::NoteSeen() {
    if (!std::exchange(_isSeen, true)) Call(&UIPanel::OnSeen);
}

void UIPanel::SwitchTo(PanelStates state) {
    if (_verboseLogging)
        logInfo("FSM {}@ Switch from state '{}' to '{}'", PanelId().ToString(), enumName(_state), enumName(state));
    _state = state;
}

void UIPanel::ShowPopup(const PopupSettings& request) { _uiPanelService->ShowPopup(*this, request); }

void UIPanel::UI_ClosePopup_Cancel() { UI_ClosePopup_Custom(PopupResult_Cancel); }
void UIPanel::UI_ClosePopup_Confirm() { UI_ClosePopup_Custom(PopupResult_Confirm); }
void UIPanel::UI_ClosePopup_Custom(const std::string& result) { _uiPanelService->Hide(PanelId(), result); }

void UIPanel::ShowRequest(const PopupSettings& request) {
    const auto replaced = std::exchange(_visiblePopup, request);
    if (replaced) _beingSeen = WaitUntilSeen();
    _uiPanelService->Show(PanelId());
    if (IsPanelClosed()) {
        // The panel is locked, or it has closed immediately and already answered this request.
        if (std::exchange(_visiblePopup, std::nullopt)) {
            _uiPanelService->ShowNextPopup();
            Try(*this, [&] { request.OnClosed(""); });
        }
    } else if (_visiblePopup) {
        Try(*this, [&] {
            ApplyPopupSettings(request);
            request.OnShown(*this);
        });
    }
    if (replaced) Try(*this, [&] { replaced->OnClosed(""); });
}

void UIPanel_Popup::Borrow() {
    if (_blocksTouches) _touchBlock = InputService::GetInputBlockerHolder();
    if (_gameState) HoldGameState(*_gameState);
}

void UIPanel_Popup::GiveBackAtHiding() {
    if (_publishesClosed) publish(UIPopupPanelClosedEvent{this});
    if (!IsShown()) ReturnGameState();  // If a listener has shown the panel again, the panel still needs the state.
}
