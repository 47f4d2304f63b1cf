#include <memory>
#include <optional>
#include <utility>

#include "ads/api/IIncomeBoostsService.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MiningGameMessages.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/ui/UndisplayedGold.h"
#include "rewards/ui/inventory/SkipTexts.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/ThemedHeadings.h"

namespace {
// The gold that the player earned while away. It has already been paid, but the currency bar does not show it until the
// player collects it or this object is destroyed.
struct OfflineEarnings {
    double Seconds = 0;
    std::shared_ptr<UndisplayedGold> Gold;
};

// Shows how long the player was away and how much gold the buildings earned.
class OfflineEarningsPopup : public UIPanel_Popup {
public:
    std::optional<OfflineEarnings> OnAsked(const SetOfflineEarningsPopupEvent& earnings);  // only stores the earnings
    std::optional<OfflineEarnings> OnAsked(const UIShowOfflineEarningsPopupEvent&);
    void OnShowPopup(const OfflineEarnings& earnings);
    void UI_ClaimReward();

protected:
    void OnInit() override;
    void OnSeen() override;
    void OnShowCalled() override;
    void OnHideCalled() override;

    Ref<UILocLabelTextMesh> offlineTimeText, youEarnedText;
    Ref<TitleHeaderUI> titleHeaderUI;
    Ref<AddressableImage> coinsPileImage;

private:
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    InjectFromLevel<IIncomeBoostsService> _incomeBoosts;
    OfflineEarnings _pending;  // stored until UIShowOfflineEarningsPopupEvent arrives
    OfflineEarnings _shown;
};
}  // namespace

CONTENT(OfflineEarningsPopup, BASE(UIPanel_Popup), offlineTimeText, youEarnedText, titleHeaderUI, coinsPileImage,
        ACTION(UI_ClaimReward))
OPENED_BY(OfflineEarningsPopup, POPUP_OFFLINE_EARNINGS, SetOfflineEarningsPopupEvent, UIShowOfflineEarningsPopupEvent)

void OfflineEarningsPopup::OnInit() {
    on([this](const CurrentLevelDestroyedEvent&) { _pending = {}; });
}

std::optional<OfflineEarnings> OfflineEarningsPopup::OnAsked(const SetOfflineEarningsPopupEvent& earnings) {
    _pending = {earnings.OfflineDurationInSeconds, std::make_shared<UndisplayedGold>()};
    _pending.Gold->Add(earnings.EarnedAmount);
    return {};
}

std::optional<OfflineEarnings> OfflineEarningsPopup::OnAsked(const UIShowOfflineEarningsPopupEvent&) {
    OfflineEarnings earnings = std::exchange(_pending, {});
    if (!earnings.Gold || earnings.Gold->Amount() <= 1) return {};
    return earnings;
}

void OfflineEarningsPopup::OnShowPopup(const OfflineEarnings& earnings) {
    _shown = earnings;
    offlineTimeText->Set({LocID("Offline_Time"),
                          {SkipTexts::Duration(float(earnings.Seconds), TimeFormatOptions::SequentialNumbersOnly, 2)}});
    youEarnedText->Set({LocID("Skip_Gold"), SkipTexts::GoldSubstrings(*_configService, earnings.Gold->Amount())});
    coinsPileImage->SetSprite(_configService->NeedDynamicConfig<UIPopupsSettings>().OfflineEarnings_CoinsPileId);
    ShowPopup();
}

void OfflineEarningsPopup::OnShowCalled() {
    titleHeaderUI->Refresh();
    publish(DisableGoToButtonsEvent{true});
}

// Clears the earnings in the save, so that the next popup shows only new ones.
void OfflineEarningsPopup::OnSeen() {
    AllIncomeGeneratorData& buildings = *_playerDataService->Section<AllIncomeGeneratorData>();
    buildings.UnseenSeconds = buildings.UnseenGold = 0;
    publish(SaveGameEvent{.EndOfFrame = true, .Source = "SeenEarnings"});
}

void OfflineEarningsPopup::OnHideCalled() {
    _shown = {};
    publish(DisableGoToButtonsEvent{false});
}

void OfflineEarningsPopup::UI_ClaimReward() {
    if (!_shown.Gold) return;
    _shown.Gold->FlyFrom(youEarnedText->object());
    ClaimAnalyticEvent claim{.ClaimSource = "OfflineEarningsPopup"};
    claim.Rewards.set("r1", format("{}s offline income", _shown.Seconds));
    publish(claim);
    UI_ClosePopup_Cancel();
    if (_incomeBoosts) _incomeBoosts->FireEffectsIfBoostActive();
}
