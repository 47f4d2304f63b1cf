#pragma once
#include "backend/cohorting/CohortProfile.h"
#include "core/config/GenericMapping.h"
#include "core/util/Comparison.h"
#include "shop/purchases/IAPSettings.h"

// A stretch of time in a staged offer.
struct IOfferStage : Living {
    DurationISO8601 Duration;
    virtual std::string ToString() const = 0;
};

// One in which nothing is sold.
struct BufferStage : IOfferStage {
    std::string ToString() const override;
};

// One that sells a product, and reminds the player of it.
struct IProductOfferStage : IOfferStage {
    DurationISO8601 NotificationFrequency;  // so long a discount lasts after each reminder
    bool IsNotifiedOnEachFrequency = false, IsNotifiedOnStageChanged = true, IsNotifiedOnAdWatched = false;
    int OfferDiscountCooldown = 1;  // every how many showings have the discount; with 0 none has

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
    std::vector<CohortProductMapping> SpecificProducts;  // the first of the player's cohorts wins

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
    bool CheckPurchasableAdType = false;
    RemoveAdsIAPType FlaggedRemoveAdsType{};
    FIELDS(CheckLevel, CheckAdsWatched, LevelComparator, AdsWatchedComparator, LevelValue, adsWatchedValue, CheckLTE,
           IsLTE, LTEId, CheckPurchasableAdType, FlaggedRemoveAdsType)
};

// Sells one thing in stages, with pauses between them. It is over after the last, or once one of its products is owned.
struct IAPStagedOffer : IdentifiedAsset {
    Asset<IAPData> BaselineProduct;  // at the full price
    StageShowConditions Conditions;
    std::vector<std::unique_ptr<IOfferStage>> Stages;

    const std::vector<const IAPData*>& PossibleProducts() const { return _possibleProducts; }  // of all stages

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    std::vector<const IAPData*> _possibleProducts;
};

// A global setting.
struct StagedOfferSettings : AssetObject {
    std::vector<Asset<IAPStagedOffer>> StagedOffers;
    Asset<IAPStagedOffer> RemoveAdsOffer;  // one of them

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
