#include "level/ui/skips/OfflineEarningsPopup.h"

#include "ads/api/IIncomeBoostsService.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/application/ApplicationService.h"
#include "core/config/ConfigService.h"
#include "engine/scene/template.h"
#include "hud/api/HudMessages.h"
#include "level/api/LevelPanelIds.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/ui/inventory/SkipTexts.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/ThemedHeadings.h"

CONTENT(OfflineEarningsPopup, BASE(UIPanel_Popup), offlineTimeText, youEarnedText, titleHeaderUI, coinsPileImage,
        ACTION(UI_ClaimReward))
OPENED_BY(OfflineEarningsPopup, POPUP_OFFLINE_EARNINGS, SetOfflineEarningsPopupEvent, UIShowOfflineEarningsPopupEvent)

void OfflineEarningsPopup::OnShowPopup(const SetOfflineEarningsPopupEvent& earnings) {
    _eventData = earnings;
    _gold.Release();
    _gold.Add(earnings.EarnedAmount);
    const auto away = float(earnings.OfflineDurationInSeconds);
    offlineTimeText->Set(
        {LocID("Offline_Time"), {SkipTexts::Duration(away, TimeFormatOptions::SequentialNumbersOnly, 2)}});
    youEarnedText->Set({LocID("Skip_Gold"), SkipTexts::GoldSubstrings(*_configService, earnings.EarnedAmount)});
    if (!IsShown()) _unasked = ReleaseAfterTheStart();
}

// The first start of a level does not show earnings.
Task<> OfflineEarningsPopup::ReleaseAfterTheStart() {
    co_await until([] { return !ApplicationService::BlockApplicationChanges; });
    _gold.Release();
}

void OfflineEarningsPopup::OnShowPopup(const UIShowOfflineEarningsPopupEvent&) {
    _unasked = {};
    if (IsShown()) return;
    if (_eventData.EarnedAmount <= 1) return _gold.Release();
    coinsPileImage->SetSprite(_configService->NeedDynamicConfig<UIPopupsSettings>().OfflineEarnings_CoinsPileId);
    ShowPopup({.OnClosed = callback([this](const std::string&) { _gold.Release(); })});
}

void OfflineEarningsPopup::OnShowCalled() {
    titleHeaderUI->Refresh();
    publish(DisableGoToButtonsEvent{true});
}

void OfflineEarningsPopup::OnHideCalled() { publish(DisableGoToButtonsEvent{false}); }

void OfflineEarningsPopup::UI_ClaimReward() {
    _gold.FlyFrom(youEarnedText->object());
    ClaimAnalyticEvent claim{.ClaimSource = "OfflineEarningsPopup"};
    claim.Rewards.set("r1", format("{}s offline income", _eventData.OfflineDurationInSeconds));
    publish(claim);
    UI_ClosePopup_Cancel();
    if (_incomeBoosts) _incomeBoosts->FireEffectsIfBoostActive();
}
