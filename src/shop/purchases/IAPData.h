#pragma once
#include "core/text/LocID.h"
#include "core/types/OfferTypes.h"
#include "rewards/api/RewardData.h"
#include "shop/purchases/IAPProduct.h"

// A product that the game sells, whatever the payment method. Each product is a file under content/GameData. The
// purchase queue, the web shop and some save records refer to a product by its file name.
struct IAPData : AssetObject {
    LocID DisplayName;
    std::string IconAddress;
    int PurchaseLimit = 0;  // how many times an offer can sell the product
    OfferPurchaseTypes OfferPurchaseType = OfferPurchaseTypes::IAP;
    Asset<struct IAPProduct> IAPProduct;  // empty if the platform's store does not sell the product
    std::string XsollaPrice;
    Asset<struct IAPProduct> XsollaProduct;
    CurrencyTypes CurrencyCost{};
    int CurrencyCostAmount = 0;
    RewardGrantingTypes RewardGrantingType = RewardGrantingTypes::Direct;
    std::vector<RewardHolder> AllRewards;
    std::vector<RewardHolder> XsollaOverrideAllRewards;  // if not empty, the web shop grants these instead
    bool ShowDiscount = false;
    std::string DiscountText;
    std::string ChestFrontSpriteAddress, ChestBackSpriteAddress;

    // These return an empty string, or false, if the store or the web shop does not sell the product.
    std::string ProductId() const;
    std::string XsollaProductId() const;
    bool Is(ProductType type) const { return IAPProduct && IAPProduct->productType == type; }

    bool IsEmpty() const { return AllRewards.empty(); }  // remote config can empty a pack or offer, to stop selling it
    bool Gives(RewardTypes kind) const;
    const std::vector<RewardHolder>& GetRewards(OfferPurchaseTypes purchaseType) const;

    // The name and icon shown to the player. A product without a name uses those of the offer that sells it.
    struct Label {
        LocID Name;
        std::string IconAddress;
    };
    Label GetLabel() const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
