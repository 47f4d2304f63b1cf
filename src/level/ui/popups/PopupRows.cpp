#include "level/ui/popups/PopupRows.h"

#include "core/config/ConfigService.h"
#include "core/text/DurationText.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "events/api/IJubbleBoneRaceService.h"
#include "events/api/JubbleBoneRaceMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/gates/GateController.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/ui/GateTexts.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/inventory/ItemDisplayService.h"
#include "ui/api/PopupMessages.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(TimeSkipShortcut, _timeSkipInventoryIconDisplay)
CONTENT(GateItemsRow, consumableExtraIcon, consumableExtraDescription)
CONTENT(GateLock, _button, _blocked)
CONTENT(BoneRaceRow, petBoneRaceTimer)

void TimeSkipShortcut::Awake() {
    on([this](const ObstacleCompleteEvent& broken) {
        if (broken.idPos == _idPos) object().setActive(false);
    });
}

const ObstacleInstance* TimeSkipShortcut::GetTargetObstacle() const {
    return _idPos && _obstacles ? _obstacles->TryGetAtPosition(*_idPos) : nullptr;
}

bool TimeSkipShortcut::IsTargetInventoryAccessible() const {
    const ObstacleInstance* obstacle = GetTargetObstacle();
    return _unlocks && _unlocks->CheckIsUnlocked(SystemUnlockingTypes::Consumables) && obstacle &&
           obstacle->IsBeingAttacked();
}

void TimeSkipShortcut::UpdateTargetInventoryDisplay(std::optional<GridVector> idPos) {
    _idPos = idPos;
    const BaseItemVariant* timeSkip = nullptr;
    if (IsTargetInventoryAccessible() && _catalogProvider) {
        timeSkip = _catalogProvider->Catalog().TryGetFirst(ItemArchetype::TimeSkip);
        if (!timeSkip) logError("[BaseActivatePopup] Unable to find a TimeSkip variant in the current catalog");
    }
    object().setActive(timeSkip);
    if (timeSkip) _timeSkipInventoryIconDisplay->SetSprite(timeSkip->Icon);
}

bool TimeSkipShortcut::OpenInventoryUse() {
    const ObstacleInstance* obstacle = GetTargetObstacle();
    if (obstacle) publish(UIShowInventoryUsePopupEvent{.TargetPos = obstacle->IdPos()});
    return obstacle;
}

std::optional<MilestoneReward> GateItemsRow::RewardOf(bool isFinalGate) const {
    if (!_unlocks || !_unlocks->CheckIsUnlocked(SystemUnlockingTypes::Consumables)) return {};
    const auto* campaign = _configService->GetDynamicConfig<CampaignInventorySettings>();
    if (!campaign) return {};
    const InventoryTestGroup group = _configService->GetGlobalConfig<InventorySettings>().TestGroup;
    const MilestoneReward reward =
        isFinalGate ? campaign->GetStationReward(group) : campaign->GetCheckpointReward(group);
    if (reward.VariantId == ElementId()) return {};
    return reward;
}

void GateItemsRow::Show(bool isFinalGate) {
    const auto reward = _itemDisplay ? RewardOf(isFinalGate) : std::nullopt;
    object().setActive(reward.has_value());
    if (!reward) return;
    const DisplayValues items = _itemDisplay->GetDisplayValues(reward->VariantId, reward->Quantity);
    consumableExtraIcon->SetSprite(items.Icon);
    consumableExtraDescription->setText(items.DisplayText());
}

void GateLock::Awake() {
    on([this](const ObstacleCompleteEvent& broken) {
        if (broken.idPos == _gate) run(RefreshOnceItIsFree());
    });
}

Task<> GateLock::RefreshOnceItIsFree() {
    co_await endOfFrame();
    if (_gates) Show(_gate, _gates->CanOpenGate(_gate));
}

void GateLock::Show(GridVector gate, bool canOpen) {
    _gate = gate;
    _button->setActive(canOpen);
    _blocked->setActive(!canOpen);
    if (!canOpen && _gates) _blocked->getBelow<UILocLabelTextMesh>()->Set(TextOf(_gates->WhatIsMissing(gate)));
}

void BoneRaceRow::Awake() {
    on([this](const JubbleBoneRaceUpdatedEvent&) {
        if (_isFollowing) CheckToShowPetRaceUI();
    });
}

void BoneRaceRow::ShowCheckpoint(int number) {
    _checkpoint = number;
    CheckToShowPetRaceUI();
}

void BoneRaceRow::ShowFinalGate() {
    _checkpoint = {};
    CheckToShowPetRaceUI();
}

void BoneRaceRow::CheckToShowPetRaceUI() {
    const bool shows = _raceService && _raceService->CanShowExtraPopupStates();
    // Once hidden, the row stays hidden. Otherwise it could appear just before the popup closes, because opening the
    // gate updates the race.
    _isFollowing = shows;
    object().setActive(shows);
    if (!shows) return;
    const int hours = _checkpoint ? _raceService->GetCheckpointHours(*_checkpoint) : _raceService->GetEndGateHours();
    petBoneRaceTimer->setText(CountdownText(hours * 3600.0));
}
