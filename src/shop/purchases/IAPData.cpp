#include "shop/purchases/IAPData.h"

#include <algorithm>

#include "core/config/GlobalElementRegister.h"
#include "rewards/kinds/RewardKind.h"
#include "shop/offers/OfferData.h"

CONTENT(IAPData, DisplayName, IconAddress, PurchaseLimit, OfferPurchaseType, IAPProduct, XsollaPrice, XsollaProduct,
        CurrencyCost, CurrencyCostAmount, RewardGrantingType, AllRewards, XsollaOverrideAllRewards, ShowDiscount,
        DiscountText, ChestFrontSpriteAddress, ChestBackSpriteAddress)

std::string IAPData::ProductId() const { return IAPProduct ? IAPProduct->GetProductIdForPlatform() : ""; }
std::string IAPData::XsollaProductId() const { return XsollaProduct ? XsollaProduct->GetProductIdForPlatform() : ""; }

const std::vector<RewardHolder>& IAPData::GetRewards(OfferPurchaseTypes purchaseType) const {
    const bool isOverridden = purchaseType == OfferPurchaseTypes::Xsolla && !XsollaOverrideAllRewards.empty();
    return isOverridden ? XsollaOverrideAllRewards : AllRewards;
}

bool IAPData::Gives(RewardTypes kind) const { return std::ranges::count(AllRewards, kind, &RewardHolder::RewardType); }

IAPData::Label IAPData::GetLabel() const {
    if (DisplayName) return {DisplayName, IconAddress};
    for (const OfferData* offer : GlobalElementRegister::AllAssetsOfType<const OfferData>()) {
        if (std::ranges::count(offer->AllIAPData, this, &Asset<IAPData>::get))
            return {offer->OfferTitle, offer->IconImageId};
    }
    return {};
}

void IAPData::Loaded(const Json& json, FieldReader& reader) {
    if (OfferPurchaseType == OfferPurchaseTypes::IAP && !IAPProduct) reader.error(json, "it needs an IAPProduct");
    if (OfferPurchaseType == OfferPurchaseTypes::Xsolla && !XsollaProduct)
        reader.error(json, "it needs an XsollaProduct");
    for (const auto* rewards : {&AllRewards, &XsollaOverrideAllRewards}) {
        for (const RewardHolder& reward : *rewards) {
            if (!RewardKind::CanGive(reward)) reader.error(json, "one of its rewards cannot be granted");
        }
    }
}
