#include <utility>

#include "ads/api/AdMessages.h"
#include "ads/api/AdPlacements.h"
#include "analytics/api/AdParameters.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/time/ITimeService.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudMessages.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RefillMessages.h"
#include "rewards/refills/StoreService.h"
#include "rewards/refills/StoreSettings.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/api/ShopPopupMessages.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/AdButtonUI.h"
#include "ui/widgets/CountdownLabel.h"

namespace {
// Gives the player free gems, and more for watching an ad. Gems for an ad are granted immediately, but the HUD adds
// them only when the popup closes.
class ClaimFreeGemsPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowFreeGemPopupEvent& request);
    void UI_ClaimGems();

protected:
    void OnInit() override;
    void OnHideCalled() override;

    Ref<SceneObject> claimButton, closeButton, notReadyGroup, timerGroup, adFreeIAPGroup;
    Ref<UILocLabelTextMesh> claimButtonText, timerHeaderText, gemAmountText;
    Ref<CountdownLabel> timerText;
    Ref<AdButtonUI> adButtonUI;

private:
    void UpdateStates();
    void AdReward(const AdResult& ad);

    Inject<ConfigService> _configService;
    Inject<IAdsService> _adsService;
    Inject<ITimeService> _timeService;
    InjectFromLevel<StoreService> _store;
    Vec3 _sourceScreenPos;
    int _gems = 0;  // gems per claim
    bool _adWatched = false;
};

void ClaimFreeGemsPopup::OnInit() {
    on([this](const FreeGemsUpdatedEvent&) {
        if (IsShown()) UpdateStates();
    });
    on([this](const AdsRemovedUpdatedEvent&) {
        if (IsShown()) UpdateStates();
    });
}

void ClaimFreeGemsPopup::OnShowPopup(const UIShowFreeGemPopupEvent& request) {
    if (!_store) return;
    _sourceScreenPos = request.SourceScreenPos;
    _gems = _configService->GetGlobalConfig<GlobalStoreSettings>().FreeGemSettings.AmountOfGemsToGive;
    gemAmountText->SetTextDirectly(std::to_string(_gems));
    UpdateStates();
    adButtonUI->ActivateAdButton(callback(&ClaimFreeGemsPopup::AdReward),
                                 AdPlacements::GetPlacementID(AdPlacements::FREE_GEMS_AD));
    ShowPopup();
}

// Updates the buttons and the timer. After an ad, the player can only collect the gems.
void ClaimFreeGemsPopup::UpdateStates() {
    if (!_store) return;
    const bool hasFree = _store->GetStoredFreeGemsAmount() > 0, hasVideo = _store->GetStoredAdFreeGemsAmount() > 0;
    const bool canClaim = hasFree || _adWatched;
    claimButton->setActive(canClaim);
    claimButtonText->Set(LocID(_adWatched ? "Claim_9fsbbmi" : "Free_rwygudh"));
    closeButton->setActive(!_adWatched);
    adButtonUI->object().setActive(!canClaim && hasVideo);
    notReadyGroup->setActive(!canClaim && !hasVideo);
    adFreeIAPGroup->setActive(!canClaim);

    timerGroup->setActive(!_adWatched && !(hasFree && hasVideo));
    const float untilFree = _store->GetNextFreeGemsInSeconds(), untilVideo = _store->GetNextAdFreeGemsInSeconds();
    const bool isFreeNext = !hasFree && (hasVideo || untilFree < untilVideo);
    const bool needsVideo = !isFreeNext && !_adsService->CheckHasRemovedAds();
    timerHeaderText->Set(LocID(needsVideo ? "FreeGems_NextVideo_j4nixrw" : "FreeGems_NextFree_xmolnyd"));
    timerText->CountTo(_timeService->Now() + TimeSpan::FromSeconds(isFreeNext ? untilFree : untilVideo));
}

void ClaimFreeGemsPopup::UI_ClaimGems() {
    if (!IsShown()) return;
    const bool areClaimed = _adWatched;
    UI_ClosePopup_Cancel();
    if (!areClaimed && _store) _store->ClaimFreeGems(_sourceScreenPos, true, StoreService::ClaimSource);
}

void ClaimFreeGemsPopup::AdReward(const AdResult& ad) {
    if (_adsService->CheckHasRemovedAds()) return UI_ClaimGems();
    if (!_store) return;
    _adWatched = true;
    publish(SetUICurrencyReserveEvent{CurrencyTypes::Gem, double(_gems)});
    _store->ClaimFreeGems({}, false, StoreService::ClaimSource, AdParameters(ad), /*isForVideo*/ true);
    UpdateStates();
}

void ClaimFreeGemsPopup::OnHideCalled() {
    adButtonUI->DeActivateAdButton();
    if (!std::exchange(_adWatched, false)) return;
    publish(ReleaseReserveHudCurrencyEvent{
        .CurrencyType = CurrencyTypes::Gem, .Amount = double(_gems), .ShowFlyout = true, .Pos = _sourceScreenPos});
}
}  // namespace

CONTENT(ClaimFreeGemsPopup, BASE(UIPanel_Popup), claimButton, closeButton, notReadyGroup, timerGroup, adFreeIAPGroup,
        claimButtonText, timerHeaderText, gemAmountText, timerText, adButtonUI, ACTION(UI_ClaimGems))
OPENED_BY(ClaimFreeGemsPopup, POPUP_FREE_GEMS, UIShowFreeGemPopupEvent)
