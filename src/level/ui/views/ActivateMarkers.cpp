#include "level/ui/views/ActivateMarkers.h"

#include "core/save/CurrencyMessages.h"
#include "engine/base/need.h"
#include "engine/scene/template.h"
#include "level/api/ActivationMessages.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/PickupMessages.h"
#include "level/gates/GateController.h"
#include "level/gates/GateInstance.h"
#include "level/ui/GateTexts.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/input/InputService.h"
#include "ui/tweening/TweenAnimator.h"

CONTENT(WS_FactoryActivateUI, ACTION(Btn_Activate))
CONTENT(WS_CheckpointActivateUI, _key, _lock, ACTION(Btn_Activate))
CONTENT(WS_EndLevelActivateUI, _key, _lock, _activateButton, _deactivateButton, _endText, ACTION(Btn_Activate))
CONTENT(WsInactiveActivatorUI, showFactoryPopup, showCheckpointPopup, showEndlevelPopup, ACTION(Btn_ShowActivatePopup))

void BaseActivateUI::Btn_Activate() {
    if (InputService::CanTap()) ShowPopup();
}

void WS_FactoryActivateUI::ShowPopup() { publish(UIShowFactoryActivatePopupEvent{_idPos}); }

static std::string CardOf(const GateController& gates, GridVector pos) {
    const GateInstance* gate = gates.TryGetGate(pos);
    return gate ? gate->LevelData().ForceUnlockCardID : "";
}

void BaseGateActivateUI::Awake() {
    on([this](const IncomeGeneratorLoadedEvent&) { Refresh(); });
    on([this](const IncomeGeneratorUnlockedEvent&) { Refresh(); });
}

void BaseGateActivateUI::SetIsVisible(bool isVisible) {
    BaseActivateUI::SetIsVisible(isVisible);
    Refresh();
}

void BaseGateActivateUI::Refresh() {
    if (object().active()) ShowState();
}

void BaseGateActivateUI::ShowState() {
    const bool canOpen = object().scope().get<GateController>().CanOpenGate(_idPos);
    _key->setActive(canOpen);
    _lock->setActive(!canOpen);
}

void WS_CheckpointActivateUI::ShowPopup() {
    const auto& gates = object().scope().get<GateController>();
    publish(UIShowCheckpointActivatePopupEvent{
        .IdPos = _idPos, .CanOpen = gates.CanOpenGate(_idPos), .ManualCardUnlocked = CardOf(gates, _idPos)});
}

void WS_EndLevelActivateUI::Awake() {
    BaseGateActivateUI::Awake();
    on([this](const GrantCurrencyEvent& grant) {
        if (grant.Type == CurrencyTypes::Flag) Refresh();
    });
    on([this](const SpawnLevelCurrencyEvent& pickup) {
        if (pickup.CurrencyType == CurrencyTypes::Flag) run(RefreshOnceItLiesThere());
    });
}

Task<> WS_EndLevelActivateUI::RefreshOnceItLiesThere() {
    co_await endOfFrame();
    Refresh();
}

void WS_EndLevelActivateUI::ShowState() {
    BaseGateActivateUI::ShowState();
    const GateNeed need = object().scope().get<GateController>().WhatIsMissing(_idPos);
    const bool leadsNowhere = need.What == GateNeed::Flags || need.What == GateNeed::NextLevel;
    _activateButton->setActive(!leadsNowhere);
    _deactivateButton->setActive(leadsNowhere);
    if (leadsNowhere) _endText->Set(TextOf(need));
}

void WS_EndLevelActivateUI::ShowPopup() {
    if (_deactivateButton->active()) return need(_deactivateButton->get<TweenAnimator>()).Play();  // it trembles
    publish(UIShowEndLevelActivatePopupEvent{_idPos, object().scope().get<GateController>().CanOpenGate(_idPos)});
}

void WsInactiveActivatorUI::Btn_ShowActivatePopup() {
    if (InputService::CanTap()) ShowPopup();
}

void WsInactiveActivatorUI::ShowPopup() {
    if (showFactoryPopup) {
        publish(UIShowFactoryActivatePopupEvent{_idPos});
    } else if (showCheckpointPopup) {
        publish(UIShowCheckpointActivatePopupEvent{
            .IdPos = _idPos, .ManualCardUnlocked = CardOf(object().scope().get<GateController>(), _idPos)});
    } else if (showEndlevelPopup) {
        publish(UIShowEndLevelActivatePopupEvent{.IdPos = _idPos, .CanOpen = false});
    }
}
