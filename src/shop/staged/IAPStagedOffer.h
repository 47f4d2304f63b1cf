#pragma once
#include "backend/cohorting/CohortProfile.h"
#include "core/config/GenericMapping.h"
#include "core/util/Comparison.h"
#include "shop/purchases/IAPSettings.h"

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
    DurationISO8601 NotificationFrequency;  // time between reminders, and how long a discount lasts after each
    bool IsNotifiedOnEachFrequency = false, IsNotifiedOnStageChanged = true, IsNotifiedOnAdWatched = false;
    int OfferDiscountCooldown = 1;  // shows the discount every nth time; 0: never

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
    std::vector<CohortProductMapping> SpecificProducts;  // the first entry that matches the player's cohorts is used

    const IAPData* GetStageProduct(const std::vector<ElementId>& cohortIds) const override;
    std::vector<const IAPData*> GetPossibleProducts() const override;
    std::string ToString() const override;
};

// The conditions for starting a staged offer. Each `Check…` flag enables the fields that belong to it.
struct StageShowConditions {
    bool CheckLevel = false, CheckAdsWatched = false;
    Comparison LevelComparator{}, AdsWatchedComparator{};
    int LevelValue = 0, adsWatchedValue = 0;
    bool CheckLTE = false, IsLTE = false;
    std::string LTEId;
    bool CheckPurchasableAdType = false;  // also checked after the start: while it fails, the offer sells nothing
    RemoveAdsIAPType FlaggedRemoveAdsType{};
    FIELDS(CheckLevel, CheckAdsWatched, LevelComparator, AdsWatchedComparator, LevelValue, adsWatchedValue, CheckLTE,
           IsLTE, LTEId, CheckPurchasableAdType, FlaggedRemoveAdsType)
};

// An offer that runs in stages, with optional pauses between them. It ends after the last stage, or once the player
// owns the product of any stage.
struct IAPStagedOffer : IdentifiedAsset {
    Asset<IAPData> BaselineProduct;  // the product at the full price
    StageShowConditions Conditions;
    std::vector<std::unique_ptr<IOfferStage>> Stages;

    // Returns the products of all stages.
    const std::vector<const IAPData*>& PossibleProducts() const { return _possibleProducts; }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    std::vector<const IAPData*> _possibleProducts;
};

struct StagedOfferSettings : AssetObject {
    std::vector<Asset<IAPStagedOffer>> StagedOffers;
    Asset<IAPStagedOffer> RemoveAdsOffer;  // one of StagedOffers, or empty

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
