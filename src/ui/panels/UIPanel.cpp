#include "ui/panels/UIPanel.h"

#include <algorithm>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/base/log.h"
#include "engine/canvas/group.h"
#include "ui/panels/AnimatorPanelAnimationHandler.h"
#include "ui/panels/UIPanelService.h"
#include "ui/panels/UIPanelSettings.h"

CONTENT(UIPanel, "ignoreAutoHide", _ignoreAutoHide, "disableInputDuringTurnOnTransitions",
        _disableInputDuringTurnOnTransitions, "disableInputDuringTurnOffTransitions",
        _disableInputDuringTurnOffTransitions, "verboseLogging", _verboseLogging, ACTION(UI_ClosePopup_Cancel),
        ACTION(UI_ClosePopup_Confirm), ACTION(UI_ClosePopup_Custom))
CONTENT(UIPanel_Popup, BASE(UIPanel))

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

// A mistake in one screen must not leave it half open, nor hold up those that wait for it.
void UIPanel::Call(void (UIPanel::*hook)()) {
    try {
        (this->*hook)();
    } catch (const std::exception& error) {
        logError("[{}] {}", PanelId().ToString(), error.what());
    }
}

void UIPanel::SetInteractable(bool interactable) {
    if (auto* group = object().get<CanvasGroup>()) group->setInteractable(interactable);
}

void UIPanel::Show() {
    if (_isActive) return;
    _isActive = true;
    if (Locked) return;
    TurnOn();
    OnPanelShown();
    Call(&UIPanel::OnShowCalled);
}

void UIPanel::Hide(const std::string& closeResult) {
    if (!_isActive) return;
    _isActive = false;
    if (Locked) return;
    if (_state == PanelStates::TurningOn || _state == PanelStates::On) {
        TurnOff();
        OnPanelHidden();
        for (const Next& next : std::exchange(_next, {})) {
            if (next.only)
                _uiPanelService->ShowOnly(next.panels, next.pushNavigationState);
            else
                _uiPanelService->Show(next.panels, next.pushNavigationState);
        }
    }
    Call(&UIPanel::OnHideCalled);
    ClosePopup(closeResult);  // now that this one has put everything back, the next one may come
}

void UIPanel::TurnOn() {
    SwitchTo(PanelStates::TurningOn);
    object().setActive(true);
    if (_disableInputDuringTurnOnTransitions) SetInteractable(false);
    Call(&UIPanel::OnTurnOn);
    if (_state == PanelStates::TurningOn) Animate(&IPanelAnimationHandler::TurnOn);
}

void UIPanel::TurnOff() {
    SwitchTo(PanelStates::TurningOff);
    if (_disableInputDuringTurnOffTransitions) SetInteractable(false);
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
        Call(&UIPanel::OnHidden);
        OnPanelOff();
    }
}

void UIPanel::SwitchTo(PanelStates state) {
    if (_verboseLogging)
        logInfo("FSM {}@ Switch from state '{}' to '{}'", PanelId().ToString(), enumName(_state), enumName(state));
    _state = state;
}

Task<> UIPanel::WaitClosed() {
    if (!IsPanelClosed()) co_await until([this] { return IsPanelClosed(); });
}

void UIPanel::ThenShow(PanelChoice next, bool push) { _next.push_back({std::move(next), false, push}); }

void UIPanel::ThenShowOnly(PanelChoice next, bool push) { _next.push_back({std::move(next), true, push}); }

void UIPanel::HideWhen(Task<> task) { run(HideAfter(std::move(task))); }

Task<> UIPanel::HideAfter(Task<> task) {
    co_await task;
    _uiPanelService->Hide(PanelId());
}

void UIPanel::ShowPopup(const PopupSettings& request) { _uiPanelService->ShowPopup(*this, request); }

Task<std::string> UIPanel::ShowPopupAsync(PopupSettings request, CancelToken cancelled) {
    struct Answer : Living {
        std::optional<std::string> result;
        void Take(const std::string& text) { result = text; }
        using Living::callback;
        ~Answer() override { end(); }
    } answer;
    request.OnClosed = answer.callback(&Answer::Take);
    ShowPopup(request);
    co_await until([&] { return answer.result || cancelled.cancelled(); });
    co_return answer.result.value_or("");
}

void UIPanel::UI_ClosePopup_Cancel() { UI_ClosePopup_Custom(PopupResult_Cancel); }
void UIPanel::UI_ClosePopup_Confirm() { UI_ClosePopup_Custom(PopupResult_Confirm); }
void UIPanel::UI_ClosePopup_Custom(const std::string& result) { _uiPanelService->Hide(PanelId(), result); }

void UIPanel::ShowRequest(const PopupSettings& request) {
    const auto replaced = std::exchange(_visiblePopup, request);
    _uiPanelService->Show(PanelId());
    if (IsPanelClosed()) {
        ClosePopup("");  // it is locked
    } else if (_visiblePopup) {
        ApplyPopupSettings(request);
        request.OnShown(*this);
    }
    if (replaced) replaced->OnClosed("");
}

void UIPanel::ClosePopup(const std::string& result) {
    if (!_visiblePopup) return;
    const PopupSettings request = *std::exchange(_visiblePopup, std::nullopt);
    _uiPanelService->ShowNextPopup();
    request.OnClosed(result);
}
