#include "shop/ui/cards/ProductCards.h"

#include <algorithm>
#include <utility>

#include "core/config/ConfigService.h"
#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "events/api/DareDiriReductionReward.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/visuals/UIMotions.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/refills/StoreSettings.h"
#include "rewards/ui/RewardLook.h"
#include "rewards/ui/chests/ChestTiles.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPopupMessages.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/ui/StorePrice.h"
#include "shop/web/XsollaService.h"

CONTENT(ShopCard, backgroundImage)
CONTENT(IAPCard, BASE(ShopCard), nameText, amountText, icon, price)
CONTENT(IAPGemCardUI, BASE(IAPCard), popularBanner, bestValueBanner, bestValueRays, bonusBadge, bonusText, chestPicture,
        infoButton, plainFrame, popularFrame, bestValueFrame, ACTION(UI_PurchaseGems), ACTION(UI_Info))
CONTENT(IAPDareDiriCardUI, BASE(IAPCard), discountBadge, discountText, ACTION(UI_PurchaseGems), ACTION(UI_Info))
CONTENT(PurchasableElixirCardUI, BASE(ShopCard), goods, ACTION(UI_ShowPurchasableElixirPopup))
CONTENT(PurchasableItemCardUI, BASE(ShopCard), goods, ACTION(UI_ShowPurchasePopup))

void ShopCard::ShowBackground(std::string_view campaign) {
    backgroundImage->SetOverrideSprite(
        _configService->NeedDynamicConfig<UIPopupsSettings>(campaign).ChestCard_BackgroundSpriteId);
}

void IAPCard::ShowProduct(const IAPData& product, std::string purchaseSource) {
    Data = &product;
    _purchaseSource = std::move(purchaseSource);
    object().name = product.name();
    nameText->Set(product.DisplayName);
    icon->SetSprite(product.IconAddress);
}

Task<bool> IAPCard::PurchaseInStore() {
    return _iapService->PurchaseItem(*Data, {.sourcePosition = object().position(),
                                             .productParameters = {.sku = Data->ProductId(),
                                                                   .name = std::string(Data->name()),
                                                                   .category = "",
                                                                   .source = _purchaseSource},
                                             .forceMainGame = true});
}

void IAPGemCardUI::SetContent(const IAPGemData& pack, OfferPurchaseTypes forcePurchaseType,
                              std::string purchaseSource) {
    ShowProduct(*pack.Data, std::move(purchaseSource));
    _forcePurchaseType = forcePurchaseType;
    const std::vector<RewardHolder>& rewards = Data->GetRewards(forcePurchaseType);
    _gems = rewards.at(0).GetRewardType<RewardCurrency>()->Amount;
    const auto chest = std::ranges::find(rewards, RewardTypes::Chest, &RewardHolder::RewardType);
    _rewardChest = chest == rewards.end() ? nullptr : chest->GetRewardType<RewardChest>();
    if (infoButton) infoButton->setActive(_rewardChest);

    backgroundImage->SetSprite(pack.ShowBestValueBanner ? bestValueFrame
                               : pack.ShowPopularBanner ? popularFrame
                                                        : plainFrame);
    ShowBackground(ConfigService::DEFAULT_ID);
    amountText->Set(AmountText(_gems));
    popularBanner->setActive(pack.ShowPopularBanner);
    bestValueBanner->setActive(pack.ShowBestValueBanner);
    bestValueRays->setEnabled(pack.ShowBestValueBanner);
    bonusBadge->setActive(pack.ShowBonusPercentage);
    bonusText->SetTextDirectly(format("+{}%", pack.BonusPercentage));

    const bool isWeb = forcePurchaseType == OfferPurchaseTypes::Xsolla;
    if (isWeb)
        price->ShowText(ForPlayers(Data->XsollaPrice));
    else
        price->Show(Data->ProductId());
    const bool showsChest = chestPicture && isWeb && Data->XsollaOverrideAllRewards.size() > 1;
    icon->object().setActive(!showsChest);
    if (chestPicture) chestPicture->object().setActive(showsChest);
    if (showsChest) chestPicture->SetChestData(Data->ChestFrontSpriteAddress, Data->ChestBackSpriteAddress);
}

void IAPGemCardUI::UI_PurchaseGems() {
    if (_forcePurchaseType != OfferPurchaseTypes::Xsolla) return run(Purchase());
    if (_xsollaService) run(_xsollaService->BuyOnXsolla(*Data, _purchaseSource));
}

Task<> IAPGemCardUI::Purchase() {
    const IAPData& product = *Data;  // the card may show another product by the time the purchase ends
    if (co_await PurchaseInStore()) OnPurchased(product);
}

void IAPGemCardUI::UI_Info() {
    if (_rewardChest)
        publish(UIShowAllChestProbabilitiesPopupEvent{_rewardChest->ToOpen(true), {{CurrencyTypes::Gem, _gems}}});
}

void IAPDareDiriCardUI::SetContent(const IAPDareDiriData& pack, std::string purchaseSource) {
    ShowProduct(*pack.Data, std::move(purchaseSource));
    ShowBackground();
    const RewardHolder& reward = Data->GetRewards(Data->OfferPurchaseType).at(0);
    amountText->SetTextDirectly(CountdownText(60 * reward.GetRewardType<RewardDareDiriReduction>()->MinsToReward));
    discountBadge->setActive(Data->ShowDiscount);
    discountText->SetTextDirectly(UnitsForPlayers(Data->DiscountText));
    price->Show(Data->ProductId());
}

void IAPDareDiriCardUI::UI_Info() { ExplainReward(*Data->GetRewards(Data->OfferPurchaseType).at(0).RewardData); }

Task<> IAPDareDiriCardUI::Purchase() {
    const bool isDiscounted = Data->ShowDiscount;
    co_await PurchaseInStore();
    if (isDiscounted) publish(SystemsUpdatedEvent());
}

void PurchasableElixirCardUI::SetElixirCardContent(const GemPricedReward& entry) {
    object().name = entry.Reward->name();  // tells the popup what to sell
    ShowBackground();
    goods.Show(entry);
}

void PurchasableElixirCardUI::UI_ShowPurchasableElixirPopup() {
    publish(UIShowElixirPurchasePopupEvent{.ElixirDataID = object().name, .SourceScreenPos = object().position()});
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void PurchasableItemCardUI::SetContent(const ConsumableSettingsData& entry) {
    object().name = entry.ID;  // tells the popup what to sell
    ShowBackground();
    goods.Show(entry);
}

void PurchasableItemCardUI::UI_ShowPurchasePopup() {
    publish(UIShowConsumablePurchasePopupEvent{.EntryID = object().name});
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}
