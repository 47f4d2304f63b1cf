#include "level/derizurodorus/DerizurodoruPopups.h"

#include <utility>

#include "core/save/CampaignProgress.h"
#include "core/save/SaveHolds.h"
#include "core/time/ITimeService.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "level/api/LevelPanelIds.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardData.h"
#include "rewards/ui/chests/ChestContentsPreviewUI.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/buttons/PriceButton.h"

CONTENT(DerizUrodoruObstaclePopup, BASE(UIPanel_Popup), _chestContentsPreviewUI, _timerText)
OPENED_BY(DerizUrodoruObstaclePopup, POPUP_DERIZURODORU_OBSTACLE, UIShowDerizUrodoruPopupEvent)
CONTENT(DerizurodoruExpiredPopup, BASE(UIPanel_Popup), _gemCostDisplay, _boughtTimeDisplay, _descriptionText,
        _chestContentsPreviewUI, _boughtTimeFormat, _boughtTimeMaximumUnits, ACTION(UI_Yes), ACTION(UI_GiveUp))
OPENED_BY(DerizurodoruExpiredPopup, POPUP_DERIZURODORU_EXPIRED, UIShowDerizurodoruExpiredPopupEvent)

void DerizUrodoruObstaclePopup::OnShowPopup(const UIShowDerizUrodoruPopupEvent& message) {
    _blossomPosition = message.IdPos;
    _timeService->RemoveBatchTick(callback(&DerizUrodoruObstaclePopup::TimeUpdated));
    _timeService->AddBatchTick(callback(&DerizUrodoruObstaclePopup::TimeUpdated));
    _chestContentsPreviewUI->ShowChestContentsForCurrentStage(RewardChest(ChestTypes::DerizUrodoru).ToOpen());
    ShowPopup();
    TimeUpdated();
}

void DerizUrodoruObstaclePopup::TimeUpdated() {
    const auto left = _derizurodoruService ? _derizurodoruService->TryGetRemainingTime(_blossomPosition) : std::nullopt;
    // The blossom has wilted or been removed, so there is nothing left to show.
    if (!left || left->Ticks <= 0) return UI_ClosePopup_Cancel();
    _timerText->SetTextDirectly(GetFormattedTimeFromTicks(left->Ticks, TimeFormatOptions::None, 2, false, true));
}

void DerizUrodoruObstaclePopup::OnHideCalled() {
    _timeService->RemoveBatchTick(callback(&DerizUrodoruObstaclePopup::TimeUpdated));
}

void DerizurodoruExpiredPopup::OnShowPopup(const UIShowDerizurodoruExpiredPopupEvent& message) {
    if (!_derizurodoruService)
        throw Error("[DerizurodoruExpiredPopup] Failed to find the IDerizurodoruService reference");
    if (!_derizurodoruService->IsWilted(message.Location)) return;  // the blossom has already been watered or removed
    _chestContentsPreviewUI->ShowChestContentsForCurrentStage(RewardChest(ChestTypes::DerizUrodoru).ToOpen());
    _cell = message.Location;
    _onComplete = message.OnComplete;
    _gemCost = message.GemCost;
    const int units = _boughtTimeMaximumUnits >= 1 ? _boughtTimeMaximumUnits : 4;
    const std::string time = GetFormattedTimeFromTicks(message.Duration.Ticks, _boughtTimeFormat, units, false, true);
    _boughtTimeDisplay->SetTextDirectly("+" + time + " <sprite name=clock_icon>");
    _descriptionText->Set({LocID("Blossom_Expired_lgkrnnx"), {time}});
    ShowOffer();
}

void DerizurodoruExpiredPopup::ShowPrices() {
    _gemCostDisplay->Show(CurrencyTypes::Gem, _gemCost, CanAfford(_gemCost));
}

void DerizurodoruExpiredPopup::UI_Yes() {
    if (!CheckCanBuy(_gemCost)) return;
    const SaveTransaction save("WaterBlossom");  // saves the payment and the blossom's restarted timer together
    if (!Pay(_gemCost))
        return logError(
            "[DerizurodoruExpiredPopup] Failed to process the purchase of the extension for the derizurodoru ");
    ReportReactivation(_gemCost, "DerizurodoruReactivation");
    std::exchange(_onComplete, {})(true);
    UI_ClosePopup_Cancel();
}

void DerizurodoruExpiredPopup::UI_GiveUp() {
    UI_ClosePopup_Cancel();
    std::exchange(_onComplete, {})(false);
}

void DerizurodoruExpiredPopup::OnSeen() {
    if (_derizurodoruService) _derizurodoruService->NoteOffered(_cell);
}
