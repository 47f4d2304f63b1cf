#pragma once
#include "core/text/LocID.h"
#include "core/types/OfferTypes.h"
#include "rewards/api/RewardData.h"
#include "shop/purchases/IAPProduct.h"

// Something that the game sells, however it is paid. Each product is a file below content/GameData. Offers, the queue
// of purchases and the web shop know the product by the file's name.
struct IAPData : AssetObject {
    LocID DisplayName;
    std::string IconAddress;
    int PurchaseLimit = 0;  // how often an offer may sell the product
    OfferPurchaseTypes OfferPurchaseType = OfferPurchaseTypes::IAP;
    Asset<struct IAPProduct> IAPProduct;  // none for what the platform's store does not sell
    std::string XsollaPrice;
    Asset<struct IAPProduct> XsollaProduct;
    CurrencyTypes CurrencyCost{};
    int CurrencyCostAmount = 0;
    RewardGrantingTypes RewardGrantingType = RewardGrantingTypes::Direct;
    std::vector<RewardHolder> AllRewards;
    std::vector<RewardHolder> XsollaOverrideAllRewards;  // if there are any, the web shop gives these instead
    bool ShowDiscount = false;
    std::string DiscountText;
    std::string ChestFrontSpriteAddress, ChestBackSpriteAddress;

    // These return an empty text, or false, for something that the store or the web shop does not sell.
    std::string ProductId() const;
    std::string XsollaProductId() const;
    bool Is(ProductType type) const { return IAPProduct && IAPProduct->productType == type; }

    bool Gives(RewardTypes kind) const;
    const std::vector<RewardHolder>& GetRewards(OfferPurchaseTypes purchaseType) const;

    // The name and the icon that the player sees. A product without a name takes both from the offer that sells it.
    struct Label {
        LocID Name;
        std::string IconAddress;
    };
    Label GetLabel() const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
