#pragma once
#include "rewards/granting/Reward.h"
#include "shop/purchases/IAPData.h"

ENUM(RemoveAdsIAPType, NonConsumable, Subscription)

// A gem pack in the shop.
struct IAPGemData {
    Asset<IAPData> Data;
    bool ShowPopularBanner = false, ShowBestValueBanner = false, ShowBonusPercentage = false;
    int BonusPercentage = 0;
    bool ShowRegularIAP = false, ShowXsollaIAP = false;  // in the platform's store, and in the web shop
    FIELDS(Data, ShowPopularBanner, ShowBestValueBanner, ShowBonusPercentage, BonusPercentage, ShowRegularIAP,
           ShowXsollaIAP)
};

struct IAPDareDiriData {
    Asset<IAPData> Data;
    bool ShowRegularIAP = false, ShowXsollaIAP = false;
    FIELDS(Data, ShowRegularIAP, ShowXsollaIAP)
};

// Offers the game without ads at certain levels. The offer has the name of its product.
struct AdFreeOffer {
    Asset<IAPData> OfferData;
    bool IsOneTimeOffer = false, ShowDiscountBadging = false;
    RemoveAdsIAPType ProductType{};
    std::vector<int> LevelsToShow;  // counted from 1
    FIELDS(OfferData, IsOneTimeOffer, ShowDiscountBadging, ProductType, LevelsToShow)
};

// What the shop sells for money, apart from offers. A global setting.
struct IAPSettings : AssetObject {
    Asset<ProductCatalogue> IAPCatalogue;
    std::vector<IAPGemData> AllGemIAPsData;
    Asset<IAPData> DefaultRemoveAdsIAPData, RemoveAdsSubIAPData;  // for ever, and by subscription
    std::vector<AdFreeOffer> AllAdFreeIAPToShow;
    std::vector<Asset<IAPData>> AllAdFreeIAPs;  // saves know these by their index, so only append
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
    // Returns the rewards for `count` periods of a subscription: currencies are multiplied, and everything else is
    // repeated.
    std::vector<std::shared_ptr<const RewardData>> CompileSubscriptionRewards(int count) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
