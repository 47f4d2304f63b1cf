#pragma once
#include "core/text/LocID.h"
#include "core/types/OfferTypes.h"
#include "rewards/api/RewardData.h"
#include "shop/purchases/IAPProduct.h"

// Something that the game sells, however it is paid. Any such file below content/GameData is on sale; offers, the
// queue of purchases and the web shop know it by the file's name.
struct IAPData : AssetObject {
    LocID DisplayName;
    std::string IconAddress;
    int PurchaseLimit = 0;  // where offers ask for one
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

    // Empty, or false, without such a product.
    std::string ProductId() const;
    std::string XsollaProductId() const;
    bool Is(ProductType type) const { return IAPProduct && IAPProduct->productType == type; }

    bool Gives(RewardTypes kind) const;
    const std::vector<RewardHolder>& GetRewards(OfferPurchaseTypes purchaseType) const;

    // For the player. What has no name of its own is called like the offer that sells it, and looks like it.
    struct Label {
        LocID Name;
        std::string IconAddress;
    };
    Label GetLabel() const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
