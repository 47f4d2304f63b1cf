#include "level/derizurodorus/DerizurodoruPopups.h"

#include <utility>

#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/time/ITimeService.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/scene/template.h"
#include "hud/api/HudMessages.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/ui/chests/ChestContentsPreviewUI.h"
#include "shop/api/NotEnoughMessages.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/buttons/PriceButton.h"

CONTENT(DerizUrodoruObstaclePopup, BASE(UIPanel_Popup), _chestContentsPreviewUI, _timerText)
OPENED_BY(DerizUrodoruObstaclePopup, POPUP_DERIZURODORU_OBSTACLE, UIShowDerizUrodoruPopupEvent)
CONTENT(DerizurodoruExpiredPopup, BASE(UIPanel_Popup), _gemCostDisplay, _boughtTimeDisplay, _descriptionText,
        _chestContentsPreviewUI, _boughtTimeFormat, _boughtTimeMaximumUnits, ACTION(UI_Yes))
OPENED_BY(DerizurodoruExpiredPopup, POPUP_DERIZURODORU_EXPIRED, UIShowDerizurodoruExpiredPopupEvent)

static constexpr const char* WateringSource = "FromDerizurodoruExtension";

void DerizUrodoruObstaclePopup::OnShowPopup(const UIShowDerizUrodoruPopupEvent& message) {
    _blossomPosition = message.IdPos;
    _timeService->RemoveBatchTick(callback(&DerizUrodoruObstaclePopup::TimeUpdated));
    _timeService->AddBatchTick(callback(&DerizUrodoruObstaclePopup::TimeUpdated));
    TimeUpdated();
    _chestContentsPreviewUI->ShowChestContentsForCurrentStage(ChestTypes::DerizUrodoru,
                                                              _playerDataService->CurrentRewardProgressionLevel());
    ShowPopup();
}

void DerizUrodoruObstaclePopup::TimeUpdated() {
    const auto left = _derizurodoruService ? _derizurodoruService->TryGetRemainingTime(_blossomPosition) : std::nullopt;
    if (!left) return;
    const int64_t ticks = std::max<int64_t>(left->Ticks, 0);
    _timerText->SetTextDirectly(GetFormattedTimeFromTicks(ticks, TimeFormatOptions::None, 2, false, true));
}

void DerizUrodoruObstaclePopup::OnHideCalled() {
    _timeService->RemoveBatchTick(callback(&DerizUrodoruObstaclePopup::TimeUpdated));
}

void DerizurodoruExpiredPopup::OnInit() {
    on([this](const CurrencyUpdatedEvent&) {
        if (IsShown()) ShowPrice();
    });
}

void DerizurodoruExpiredPopup::OnShowPopup(const UIShowDerizurodoruExpiredPopupEvent& message) {
    if (!_derizurodoruService)
        throw Error("[DerizurodoruExpiredPopup] Failed to find the IDerizurodoruService reference");
    _chestContentsPreviewUI->ShowChestContentsForCurrentStage(ChestTypes::DerizUrodoru,
                                                              _playerDataService->CurrentRewardProgressionLevel());
    publish(DisableGoToButtonsEvent{true});
    _purchased = false;
    _onComplete = message.OnComplete;
    _gemCost = message.GemCost;
    ShowPrice();
    const int units = _boughtTimeMaximumUnits >= 1 ? _boughtTimeMaximumUnits : 4;
    const std::string time = GetFormattedTimeFromTicks(message.Duration.Ticks, _boughtTimeFormat, units, false, true);
    _boughtTimeDisplay->SetTextDirectly("+" + time + " <sprite name=clock_icon>");
    _descriptionText->Set({LocID("Blossom_Expired_lgkrnnx"), {time}});
    ShowPopup();
}

void DerizurodoruExpiredPopup::ShowPrice() {
    _gemCostDisplay->Show(CurrencyTypes::Gem, _gemCost, _playerDataService->CanAfford(CurrencyTypes::Gem, _gemCost));
}

void DerizurodoruExpiredPopup::UI_Yes() {
    if (_purchased) return;
    if (!_playerDataService->CanAfford(CurrencyTypes::Gem, _gemCost)) {
        const double missing = _gemCost - _playerDataService->GetCurrency(CurrencyTypes::Gem);
        return publish(UIShowNotEnoughGemsPopupEvent{missing, true, WateringSource});
    }
    const OneSave save("WaterBlossom");  // the gems, and the blossom's new time
    _playerDataService->Purchase(CurrencyTypes::Gem, _gemCost, callback([this] { _purchased = true; }));
    if (!_purchased)
        return logError(
            "[DerizurodoruExpiredPopup] Failed to process the purchase of the extension for the derizurodoru ");
    ReportPurchase();
    std::exchange(_onComplete, {})(true);
    UI_ClosePopup_Cancel();
}

void DerizurodoruExpiredPopup::ReportPurchase() const {
    publish(
        TransactionAnalyticEvent{.TransactionClassification = TransactionClassificationTypes::FromDerizurodoruExtension,
                                 .TransactionMethod = TransactionMethodTypes::SINK,
                                 .PricePaid = CurrencyAmounts(CurrencyTypes::Gem, _gemCost)});
    ClaimAnalyticEvent claim{TransactionMethodTypes::SINK, WateringSource, {}};
    claim.Rewards.set("r1", "DerizurodoruReactivation");
    claim.Rewards.set("cost", std::to_string(_gemCost));
    claim.Rewards.set("costCur", "Gem");
    publish(claim);
}

void DerizurodoruExpiredPopup::OnHideCalled() {
    std::exchange(_onComplete, {})(_purchased);
    publish(DisableGoToButtonsEvent{false});
    ClaimAnalyticEvent engagement{TransactionMethodTypes::SINK, WateringSource, Json::object()};
    engagement.ClaimSourceParameters.set("PopUpEngagement", _purchased ? "PURCHASED" : "CLOSED");
    publish(engagement);
}
