#include <utility>

#include "ads/api/AdMessages.h"
#include "ads/api/AdPlacements.h"
#include "ads/api/AdsPanelIds.h"
#include "analytics/api/AdParameters.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/config/ToggleMapping.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "core/text/NumberText.h"
#include "core/types/CurrencyTypes.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "level/api/BoxMessages.h"
#include "level/launcher/BonusBoxController.h"
#include "level/launcher/BonusBoxRewardLimits.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardResults.h"
#include "rewards/granting/IRewardGrantingService.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/ui/GemPaymentCheck.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/widgets/AdButtonUI.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/buttons/PriceButton.h"

namespace {
// Offers the reward of a bonus box for watching a video or for gems. A reward for a video is granted immediately, but
// the level only shows it once the popup closes.
class AdWatchBonusBoxPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowAdWatchBonusBoxPopupEvent& offer);
    void UI_ClaimBonusReward() { UI_ClosePopup_Cancel(); }
    void UI_BuyWithGems();

protected:
    void OnInit() override;
    void OnHideCalled() override;
    void OnHidden() override;

    Ref<UILocLabelTextMesh> titleText, staticRewardText, renderRewardText;
    Ref<SceneObject> staticRewardGroup, workerRenderGroup, messageText, claimButton;
    Ref<AddressableImage> staticRewardImage;
    Ref<CharacterImage> workerImage;
    Ref<AdButtonUI> adButtonUI;
    Ref<PriceButton> gemBuyButton;
    SceneObjects GemBoxToggles;
    SceneObjects closeButtons;  // the buttons that close the popup or decline the offer

private:
    enum class Stage { Offered, Held, Settled };  // held: the reward is granted, but not yet shown in the level
    bool ShowReward();
    void ShowCurrency(const EarnedCurrency& earned);
    void ShowButtons();
    void GrantIfAdFree();
    void Hold();
    void OnAdRewarded(const AdResult& ad);
    void ReportGemPurchase() const;

    Inject<ConfigService> _configService;
    Inject<IAdsService> _adsService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<CampaignProgress> _campaignProgress;
    GemPaymentCheck _paymentCheck;
    InjectFromLevel<BonusBoxController> _bonusBoxes;
    InjectFromLevel<BonusBoxRewardLimits> _limits;
    InjectFromLevel<IRewardGrantingService> _rewardGrantingService;
    UIShowAdWatchBonusBoxPopupEvent _offer;
    Stage _stage = Stage::Settled;
    bool _adWatched = false;
};
}  // namespace

CONTENT(AdWatchBonusBoxPopup, BASE(UIPanel_Popup), titleText, staticRewardText, renderRewardText, staticRewardGroup,
        workerRenderGroup, messageText, claimButton, staticRewardImage, workerImage, adButtonUI, gemBuyButton,
        GemBoxToggles, closeButtons, ACTION(UI_ClaimBonusReward), ACTION(UI_BuyWithGems))
OPENED_BY(AdWatchBonusBoxPopup, POPUP_BONUSBOX_ADWATCH, UIShowAdWatchBonusBoxPopupEvent)

static constexpr const char* GemBoxSource = "GemPurchaseBonusBoxPopup";

void AdWatchBonusBoxPopup::OnInit() {
    on([this](const AdsRemovedUpdatedEvent&) {
        if (!IsShown()) return;
        GrantIfAdFree();
        ShowButtons();
    });
    on([this](const CurrencyUpdatedEvent&) {
        if (IsShown() && _offer.BoxRewardType == BonusBoxRewardTypes::GemPurchase) ShowButtons();
    });
}

void AdWatchBonusBoxPopup::OnShowPopup(const UIShowAdWatchBonusBoxPopupEvent& offer) {
    if (IsShown()) UI_ClosePopup_Cancel();
    _offer = offer;
    if (!ShowReward()) {
        logError("A bonus box cannot offer a {}", RewardKind::NameOf(offer.RewardResults->RewardGiven->RewardType()));
        return _bonusBoxes->ResolveAdWatchPopup();  // otherwise no more bonus boxes would appear
    }
    _stage = Stage::Offered;
    _adWatched = false;
    adButtonUI->ActivateAdButton(callback(&AdWatchBonusBoxPopup::OnAdRewarded),
                                 AdPlacements::GetPlacementID(AdPlacements::BONUSBOX_AD));
    GrantIfAdFree();
    ShowButtons();
    ShowPopup();
}

bool AdWatchBonusBoxPopup::ShowReward() {
    const RewardResults* results = _offer.RewardResults.get();
    const auto* worker = dynamic_cast<const WorkerRewardResults*>(results);
    workerRenderGroup->setActive(worker);
    staticRewardGroup->setActive(!worker);
    if (worker) {
        titleText->Set({LocID("Box_Title_qdzmtqw"), {LocID("Box_Worker_abcwljx")}});
        renderRewardText->Set({LocID("Level_dbcfgqk"), {std::to_string(worker->WorkerLevelIndex + 1)}});
        const auto& visuals = _configService->NeedDynamicConfig<AllCharacterVisuals>();
        if (const auto* visual = visuals.TryGetCharacterElementAtLevel(worker->WorkerLevelIndex))
            workerImage->Show(*visual);
        return true;
    }
    const std::optional<EarnedCurrency> currency = RewardKind::Of(*results->RewardGiven).CurrencyIn(*results);
    if (currency) ShowCurrency(*currency);
    return currency.has_value();
}

void AdWatchBonusBoxPopup::ShowCurrency(const EarnedCurrency& earned) {
    const UICurrency& look = _configService->NeedDynamicConfig<UICurrencySettings>().GetCurrency(earned.Type);
    titleText->Set({LocID("Box_Title_qdzmtqw"), {look.CurrencyDisplayName}});
    staticRewardImage->SetSprite(look.CurrencySpriteIdNoOutline);
    staticRewardText->SetTextDirectly(ToAbbreviatedString(earned.Amount));
}

void AdWatchBonusBoxPopup::ShowButtons() {
    const bool wantsVideo = _offer.BoxRewardType == BonusBoxRewardTypes::AdWatch && !_adWatched;
    const bool wantsGems = _offer.BoxRewardType == BonusBoxRewardTypes::GemPurchase;
    adButtonUI->object().setActive(wantsVideo);
    messageText->setActive(wantsVideo && !_adsService->CheckHasRemovedAds());
    claimButton->setActive(_adWatched);
    for (const Ref<SceneObject>& each : closeButtons) each->setActive(_stage == Stage::Offered);
    for (const Ref<SceneObject>& each : GemBoxToggles) each->setActive(wantsGems);
    if (wantsGems) {
        gemBuyButton->Show(CurrencyTypes::Gem, _offer.GemCostAmount,
                           _playerCurrencies->CanAfford(CurrencyTypes::Gem, _offer.GemCostAmount));
    }
}

void AdWatchBonusBoxPopup::GrantIfAdFree() {
    if (_offer.BoxRewardType == BonusBoxRewardTypes::AdWatch && _adsService->CheckHasRemovedAds()) Hold();
}

void AdWatchBonusBoxPopup::Hold() {
    if (_stage != Stage::Offered) return;
    _stage = Stage::Held;
    _bonusBoxes->PublishReward(*_offer.RewardResults, _offer.IsLimitedReward, true);
}

void AdWatchBonusBoxPopup::OnAdRewarded(const AdResult& ad) {
    Hold();
    if (_adsService->CheckHasRemovedAds()) return UI_ClosePopup_Cancel();
    _adWatched = true;
    ShowButtons();
    const int level = _campaignProgress->CurrentLevelIndex();
    publish(ClaimAnalyticEvent{.ClaimSource = "AdWatchBonusBoxPopup",
                               .ClaimSourceParameters = AdParameters(ad),
                               .Rewards = _offer.RewardResults->RewardGiven->GetRewardAnalytics(level)["i1"]});
}

void AdWatchBonusBoxPopup::UI_BuyWithGems() {
    if (_stage != Stage::Offered) return;
    const double price = _offer.GemCostAmount;
    if (!_paymentCheck.CheckAffordableInTime(price, GemBoxSource, /*hidesShop*/ true)) return;
    const SaveTransaction trade(GemBoxSource);
    ReportGemPurchase();
    _playerCurrencies->Purchase(CurrencyTypes::Gem, price, callback([this] {
                                    _limits->IncrementGemPurchase();
                                    _bonusBoxes->PublishReward(*_offer.RewardResults, _offer.IsLimitedReward, false);
                                }));
    UI_ClosePopup_Cancel();
}

void AdWatchBonusBoxPopup::ReportGemPurchase() const {
    publish(TransactionAnalyticEvent{
        .TransactionClassification = TransactionClassificationTypes::FromBonusBoxGemPurchases,
        .TransactionMethod = TransactionMethodTypes::SINK,
        .ProductDetails = {.ProductRef = std::shared_ptr<const RewardResults>(_offer.RewardResults)},
        .PricePaid = CurrencyAmounts(CurrencyTypes::Gem, _offer.GemCostAmount)});
    Json parameters = Json::object();
    parameters.set("type", enumName(_offer.BoxRewardType));
    parameters.set("category", "BonusBox");
    parameters.set("cost", std::to_string(_offer.GemCostAmount));
    parameters.set("costCur", "Gem");
    parameters.set("xloc", std::to_string(_offer.RewardPos.x));
    parameters.set("yloc", std::to_string(_offer.RewardPos.z));
    publish(ClaimAnalyticEvent{TransactionMethodTypes::SINK, GemBoxSource, parameters,
                               _offer.RewardResults->GetRewardAnalytics(_campaignProgress->CurrentLevelIndex())["i1"]});
}

void AdWatchBonusBoxPopup::OnHideCalled() {
    adButtonUI->DeActivateAdButton();
    const Stage stage = std::exchange(_stage, Stage::Settled);
    if (stage == Stage::Settled || !_bonusBoxes) return;
    if (stage == Stage::Held) _rewardGrantingService->ReleaseRewardResults(*_offer.RewardResults);
    _bonusBoxes->ResolveAdWatchPopup();
}

void AdWatchBonusBoxPopup::OnHidden() {
    if (_stage == Stage::Settled) workerImage->Clear();
}
