#pragma once
#include "rewards/granting/Reward.h"
#include "shop/purchases/IAPData.h"

ENUM(RemoveAdsIAPType, NonConsumable, Subscription)

// A gem pack in the shop.
struct IAPGemData {
    Asset<IAPData> Data;
    bool ShowPopularBanner = false, ShowBestValueBanner = false, ShowBonusPercentage = false;
    int BonusPercentage = 0;
    // Whether the pack is sold in the platform's store, and in the web shop.
    bool ShowRegularIAP = false, ShowXsollaIAP = false;
    FIELDS(Data, ShowPopularBanner, ShowBestValueBanner, ShowBonusPercentage, BonusPercentage, ShowRegularIAP,
           ShowXsollaIAP)
};

struct IAPDareDiriData {
    Asset<IAPData> Data;
    bool ShowRegularIAP = false, ShowXsollaIAP = false;
    FIELDS(Data, ShowRegularIAP, ShowXsollaIAP)
};

// An offer to remove ads, shown at certain levels. It is identified by the name of its product.
struct AdFreeOffer {
    Asset<IAPData> OfferData;
    bool IsOneTimeOffer = false, ShowDiscountBadging = false;
    RemoveAdsIAPType ProductType{};
    std::vector<int> LevelsToShow;  // counted from 1
    FIELDS(OfferData, IsOneTimeOffer, ShowDiscountBadging, ProductType, LevelsToShow)
};

// Global settings for real-money purchases: the product catalogue, gem packs, dare diri packs and ad removal.
struct IAPSettings : AssetObject {
    Asset<ProductCatalogue> IAPCatalogue;
    std::vector<IAPGemData> AllGemIAPsData;
    Asset<IAPData> DefaultRemoveAdsIAPData, RemoveAdsSubIAPData;  // permanent, and by subscription
    std::vector<AdFreeOffer> AllAdFreeIAPToShow;
    std::vector<Asset<IAPData>> AllAdFreeIAPs;  // saves refer to these by index, so only append
    std::vector<IAPDareDiriData> AllDareDiriIAPsData;
    std::vector<Asset<Reward>> SubscriptionPayoutRewards;  // the rewards for one period of a subscription
    bool UseAlternateUI = false;
    RemoveAdsIAPType PurchasableRemoveAdsType = RemoveAdsIAPType::NonConsumable;

    const Asset<IAPData>& PurchasableRemoveAdsProduct() const {
        return PurchasableRemoveAdsType == RemoveAdsIAPType::Subscription ? RemoveAdsSubIAPData
                                                                          : DefaultRemoveAdsIAPData;
    }
    std::optional<int> AdFreeIndexOf(std::string_view name) const;  // the index in AllAdFreeIAPs
    bool IsGemPack(const IAPData& product) const;
    // Returns the rewards for `count` subscription periods. Currency amounts are multiplied, and all other rewards are
    // repeated.
    std::vector<std::shared_ptr<const RewardData>> CompileSubscriptionRewards(int count) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
