#include <optional>

#include "ads/api/AdMessages.h"
#include "ads/api/AdPlacements.h"
#include "analytics/api/AdParameters.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/config/ToggleMapping.h"
#include "core/text/StatText.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/ui/popups/PopupRows.h"
#include "level/ui/popups/TreatBoxUI.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/TreatBoxMessages.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/cards/TreatBoxSettings.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/AdButtonUI.h"

namespace {
struct OpenedTreatBox {
    UIShowTreatBoxRewardPopupEvent Opening{.Preview = true};
    const TreatBoxData* Data = nullptr;
    bool CanUpgrade = false;  // the basic bonus was granted, and watching an ad can still raise it
};

// Grants the bonus of an opened treat box, and offers to raise it if the player watches an ad. In preview mode, only
// shows what the treat box inside an obstacle will do.
class TreatBoxRewardPopup : public UIPanel_Popup {
public:
    std::optional<OpenedTreatBox> OnAsked(const UIShowTreatBoxRewardPopupEvent& message);
    void OnShowPopup(const OpenedTreatBox& box);
    void Btn_OpenInventoryUse();

protected:
    void OnInit() override;
    void OnHideCalled() override;

    Ref<TreatBoxUI> treatBoxUI;
    Ref<UILocLabelTextMesh> effectText, bonusText, messageText;
    Ref<AdButtonUI> adButtonUI;
    Ref<SceneObject> normalClaimButton, upgradeTextGroup, previewGroup, adFreeIAPGroup;
    SceneObjects exitButtons;
    Ref<TimeSkipShortcut> timeSkipShortcut;

private:
    void ShowParts(bool isPreview);
    bool Grant(ObstacleRewardTypes type);
    void OfferUpgrade();
    void AdReward(const AdResult& ad);
    void OnAdsRemovedUpdated();
    void Upgrade(Json claimParameters);
    static void ReportClaim(ObstacleRewardTypes type, Json parameters);
    void SetBonusText(bool upgraded, bool playEffect);
    Task<> SayGoodbye(UIShowTreatBoxRewardPopupEvent opening);

    Inject<IAdsService> _adsService;
    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    InjectFromLevel<TreatBoxService> _treatBoxService;
    OpenedTreatBox _box;
};
}  // namespace

CONTENT(TreatBoxRewardPopup, BASE(UIPanel_Popup), treatBoxUI, effectText, bonusText, messageText, adButtonUI,
        normalClaimButton, upgradeTextGroup, previewGroup, adFreeIAPGroup, exitButtons, timeSkipShortcut,
        ACTION(Btn_OpenInventoryUse))
OPENED_BY(TreatBoxRewardPopup, POPUP_TREATBOX, UIShowTreatBoxRewardPopupEvent)

void TreatBoxRewardPopup::OnInit() {
    on([this](const AdsRemovedUpdatedEvent&) { OnAdsRemovedUpdated(); });
}

std::optional<OpenedTreatBox> TreatBoxRewardPopup::OnAsked(const UIShowTreatBoxRewardPopupEvent& message) {
    const auto* box = _configService->NeedDynamicConfig<TreatBoxSettings>().TryGetMapping(message.TreatBoxStatTypes);
    if (!box) {
        logError("Could Not Find Stat type {}", enumName(message.TreatBoxStatTypes));
        return {};
    }
    const bool canUpgrade = !message.Preview && Grant(message.TreatBoxStatTypes);
    if (!message.Preview) message.OnGranted();
    return OpenedTreatBox{message, box->TreatBoxData.get(), canUpgrade};
}

// Players who have removed ads get the raised bonus immediately. Returns whether watching an ad can still raise the
// bonus. Throws if the box cannot be granted.
bool TreatBoxRewardPopup::Grant(ObstacleRewardTypes type) {
    const bool isAdFree = _adsService->CheckHasRemovedAds();
    publish(UITreatBoxOpenedEvent());
    ReportClaim(type, {});
    publishOrThrow(GrantTreatBoxEvent{.StatType = type, .AdWatched = isAdFree});
    return !isAdFree;
}

void TreatBoxRewardPopup::OnShowPopup(const OpenedTreatBox& box) {
    _box = box;
    const UIShowTreatBoxRewardPopupEvent& opening = _box.Opening;
    effectText->Set(LocID(_activeCampaign->IsEvent() ? "Treat_EffectInEvent" : "Treat_Effect"));
    SetBonusText(_adsService->CheckHasRemovedAds(), false);
    ShowParts(opening.Preview);
    timeSkipShortcut->UpdateTargetInventoryDisplay(opening.Preview ? opening.IdPos : std::nullopt);
    if (!opening.Preview) OfferUpgrade();
    ShowPopup();
}

void TreatBoxRewardPopup::ShowParts(bool isPreview) {
    for (SceneObject* part :
         {&messageText->object(), &adButtonUI->object(), normalClaimButton.get(), adFreeIAPGroup.get()})
        part->setActive(!isPreview);
    previewGroup->setActive(isPreview);
    for (const Ref<SceneObject>& exit : exitButtons) exit->setActive(isPreview);
}

// If the player has removed ads, before or after this popup opened, the ad button just closes the popup.
void TreatBoxRewardPopup::OfferUpgrade() {
    messageText->Set(LocID("Treat_Granted"));
    normalClaimButton->setActive(_box.CanUpgrade);
    adButtonUI->ActivateAdButton(callback(&TreatBoxRewardPopup::AdReward),
                                 AdPlacements::GetPlacementID(AdPlacements::TREATBOX_AD));
    OnAdsRemovedUpdated();
}

void TreatBoxRewardPopup::AdReward(const AdResult& ad) {
    if (_adsService->CheckHasRemovedAds() || !_box.CanUpgrade) return UI_ClosePopup_Cancel();
    adButtonUI->object().setActive(false);
    normalClaimButton->setActive(true);
    Upgrade(AdParameters(ad));
}

void TreatBoxRewardPopup::OnAdsRemovedUpdated() {
    if (!_box.CanUpgrade || !_adsService->CheckHasRemovedAds()) return;
    normalClaimButton->setActive(false);
    Upgrade({});
}

void TreatBoxRewardPopup::Upgrade(Json claimParameters) {
    _box.CanUpgrade = false;
    publish(GrantTreatBoxEvent{.StatType = _box.Opening.TreatBoxStatTypes, .AdWatched = true, .Upgrade = true});
    messageText->Set(LocID("Treat_Upgraded"));
    SetBonusText(true, true);
    ReportClaim(_box.Opening.TreatBoxStatTypes, std::move(claimParameters));
}

void TreatBoxRewardPopup::ReportClaim(ObstacleRewardTypes type, Json parameters) {
    ClaimAnalyticEvent claim{.ClaimSource = "TreatBoxRewardPopup", .ClaimSourceParameters = std::move(parameters)};
    claim.Rewards.set("r1", format("{} treat box reward", enumName(type)));
    publish(claim);
}

void TreatBoxRewardPopup::SetBonusText(bool upgraded, bool playEffect) {
    const TreatBoxStatTypes stat = _box.Data->TreatStatType;
    const double plain = _treatBoxService->GetVisualTreatBoxStatValue(stat, false);
    const double withAd = _treatBoxService->GetVisualTreatBoxStatValue(stat, true);
    const bool isPrice = stat == TreatBoxStatTypes::TreatBoxWorkerCostReduction;
    bonusText->Set({LocID(isPrice ? "Treat_CheaperBonus" : "Treat_Bonus"),
                    {GetTreatBoxStatValueText(stat, plain), GetTreatBoxStatValueText(stat, withAd)}});
    upgradeTextGroup->setActive(_box.CanUpgrade);
    adButtonUI->SetTexts(LocID(_box.CanUpgrade ? "Treat_Boost" : "Button_Collect"));
    treatBoxUI->SetTreatData(upgraded ? withAd : plain, *_box.Data, playEffect);
}

void TreatBoxRewardPopup::Btn_OpenInventoryUse() {
    if (timeSkipShortcut->OpenInventoryUse()) UI_ClosePopup_Cancel();
}

void TreatBoxRewardPopup::OnHideCalled() {
    adButtonUI->DeActivateAdButton();
    _box.CanUpgrade = false;
    run(SayGoodbye(_box.Opening));
}

Task<> TreatBoxRewardPopup::SayGoodbye(UIShowTreatBoxRewardPopupEvent opening) {
    co_await seconds(0.25);
    if (!opening.Preview) {
        publish(UITreatBoxAppliedEvent());
        publish(TriggerGenericFlyoutEvent{
            .FlyoutType = FlyoutTypes::TreatBox, .Position = opening.Position, .Loc = LocID("Treat_Applied")});
    }
    publish(UIHideTreatBoxRewardPopupEvent());
}
