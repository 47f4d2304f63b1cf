#include "ads/api/AdMessages.h"
#include "ads/api/IAdsService.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "presentation/input/InputService.h"
#include "rewards/ui/RewardLook.h"
#include "shop/api/OfferMessages.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/staged/IAPStagedOffer.h"
#include "shop/ui/adfree/AdFreePerks.h"
#include "shop/ui/adfree/StagedOfferExpirationDisplay.h"

namespace {
// Advertises the removal of ads. A tap opens the popup that sells it. The card is hidden once ads are removed.
class RemoveAllAdsCardUI : public Component {
public:
    void UI_ShowPopup();

protected:
    void Awake() override;
    void OnEnable() override { Refresh(); }

    Ref<SceneObject> visualGroup;
    SceneObjects normalOfferRewards, varientOfferRewards;  // chosen by the setting UseAlternateUI
    bool inputBlockable = false;
    bool ignoreRemoveAdsType = false;
    RemoveAdsIAPType removeAdsCardType{};     // the type of product that the card advertises
    Ref<StagedOfferExpirationDisplay> price;  // `price`, `chest` and `payout` are either all set or all missing
    Ref<RewardTile> chest, payout;

private:
    void Refresh();
    void ShowProduct(const IAPSettings& settings);

    Inject<ConfigService> _configService;
    Inject<IAdsService> _adsService;
    InjectFromLevel<SystemUnlockingService> _unlocks;
};

void RemoveAllAdsCardUI::Awake() {
    on([this](const AdsRemovedUpdatedEvent&) { Refresh(); });
    on([this](const SystemsUpdatedEvent&) { Refresh(); });
}

void RemoveAllAdsCardUI::Refresh() {
    if (!running() || !_unlocks) return;
    const auto& settings = _configService->GetGlobalConfig<IAPSettings>();
    for (const Ref<SceneObject>& part : normalOfferRewards) part->setActive(!settings.UseAlternateUI);
    for (const Ref<SceneObject>& part : varientOfferRewards) part->setActive(settings.UseAlternateUI);
    visualGroup->setActive(!_adsService->CheckHasRemovedAds() &&
                           (ignoreRemoveAdsType || settings.PurchasableRemoveAdsType == removeAdsCardType) &&
                           _unlocks->CheckIsUnlocked(SystemUnlockingTypes::RemoveAdsStoreIAP));
    if (price && visualGroup->active()) ShowProduct(settings);
}

void RemoveAllAdsCardUI::ShowProduct(const IAPSettings& settings) {
    const IAPData& product = *settings.PurchasableRemoveAdsProduct();
    price->SetOffer(_configService->GetGlobalConfig<StagedOfferSettings>().RemoveAdsOffer.get(), product);
    const RewardChest* reward = ChestOf(product);
    chest->object().setActive(reward);
    if (reward) chest->Show(LookOf(*reward, ConfigService::DEFAULT_ID));
    payout->object().setActive(product.Is(ProductType::Subscription));
    payout->Show(LookOf(RewardCurrency(CurrencyTypes::Gem, SubscriptionPayout(settings, 1))));
}

void RemoveAllAdsCardUI::UI_ShowPopup() {
    if (!inputBlockable || InputService::CanTap()) publish(UIShowRemoveAdsPopupEvent{.IsManual = true});
}
}  // namespace

CONTENT(RemoveAllAdsCardUI, visualGroup, normalOfferRewards, varientOfferRewards, inputBlockable, ignoreRemoveAdsType,
        removeAdsCardType, price, chest, payout, ACTION(UI_ShowPopup))
