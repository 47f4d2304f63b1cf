#pragma once
#include "backend/cohorting/CohortProfile.h"
#include "core/config/GenericMapping.h"
#include "core/util/Comparison.h"
#include "shop/purchases/IAPSettings.h"

// One stage of a staged offer, with its duration.
struct IOfferStage : LivingObject {
    DurationISO8601 Duration;
    virtual std::string ToString() const = 0;
};

// A stage in which nothing is sold.
struct BufferStage : IOfferStage {
    std::string ToString() const override;
};

// A stage that sells a product, and can remind the player of it.
struct IProductOfferStage : IOfferStage {
    DurationISO8601 NotificationFrequency;  // how long a discount lasts after each reminder
    bool IsNotifiedOnEachFrequency = false, IsNotifiedOnStageChanged = true, IsNotifiedOnAdWatched = false;
    int OfferDiscountCooldown = 1;  // 1: every showing has the discount; 3: every third one; 0: none

    DurationISO8601 NotificationPeriod() const {
        return NotificationFrequency == DurationISO8601() ? Duration : NotificationFrequency;
    }
    virtual const IAPData* GetStageProduct(const std::vector<ElementId>& cohortIds) const = 0;  // may be null
    virtual std::vector<const IAPData*> GetPossibleProducts() const = 0;
};

struct ProductStage : IProductOfferStage {
    Asset<IAPData> Product;

    const IAPData* GetStageProduct(const std::vector<ElementId>&) const override { return Product.get(); }
    std::vector<const IAPData*> GetPossibleProducts() const override;
    std::string ToString() const override;
};

using CohortProductMapping = GenericMapping<Asset<CohortProfile>, Asset<IAPData>>;
struct CohortProductStage : IProductOfferStage {
    Asset<IAPData> DefaultProduct;
    std::vector<CohortProductMapping> SpecificProducts;  // the first entry that fits the player's cohorts is used

    const IAPData* GetStageProduct(const std::vector<ElementId>& cohortIds) const override;
    std::vector<const IAPData*> GetPossibleProducts() const override;
    std::string ToString() const override;
};

// When a staged offer begins. Each `Check…` switches on the fields that belong to it.
struct StageShowConditions {
    bool CheckLevel = false, CheckAdsWatched = false;
    Comparison LevelComparator{}, AdsWatchedComparator{};
    int LevelValue = 0, adsWatchedValue = 0;
    bool CheckLTE = false, IsLTE = false;
    std::string LTEId;
    bool CheckPurchasableAdType = false;  // also checked after the beginning: while it fails, the offer sells nothing
    RemoveAdsIAPType FlaggedRemoveAdsType{};
    FIELDS(CheckLevel, CheckAdsWatched, LevelComparator, AdsWatchedComparator, LevelValue, adsWatchedValue, CheckLTE,
           IsLTE, LTEId, CheckPurchasableAdType, FlaggedRemoveAdsType)
};

// Sells one thing in stages, with pauses between them. The offer is over after the last stage, or once the player owns
// the product of one of its stages.
struct IAPStagedOffer : IdentifiedAsset {
    Asset<IAPData> BaselineProduct;  // the product at the full price
    StageShowConditions Conditions;
    std::vector<std::unique_ptr<IOfferStage>> Stages;

    const std::vector<const IAPData*>& PossibleProducts() const { return _possibleProducts; }  // of all stages

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    std::vector<const IAPData*> _possibleProducts;
};

// All staged offers. This is a global setting.
struct StagedOfferSettings : AssetObject {
    std::vector<Asset<IAPStagedOffer>> StagedOffers;
    Asset<IAPStagedOffer> RemoveAdsOffer;  // one of StagedOffers

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
