#include "shop/staged/IAPStagedOffer.h"

#include <algorithm>

#include "engine/base/format.h"

CONTENT(IOfferStage, Duration)
CONTENT(BufferStage, BASE(IOfferStage))
CONTENT(IProductOfferStage, BASE(IOfferStage), NotificationFrequency, IsNotifiedOnEachFrequency,
        IsNotifiedOnStageChanged, IsNotifiedOnAdWatched, OfferDiscountCooldown)
CONTENT(ProductStage, BASE(IProductOfferStage), Product)
CONTENT(CohortProductStage, BASE(IProductOfferStage), DefaultProduct, SpecificProducts)
CONTENT(IAPStagedOffer, BASE(IdentifiedAsset), BaselineProduct, Conditions, Stages)
CONTENT(StagedOfferSettings, StagedOffers, RemoveAdsOffer)

static std::string nameOrNull(const Asset<IAPData>& product) { return product ? product.name() : "Null"; }

std::string BufferStage::ToString() const { return "BufferStage: " + Duration.ToString(); }

std::string ProductStage::ToString() const { return "ProductStage: " + nameOrNull(Product); }

std::vector<const IAPData*> ProductStage::GetPossibleProducts() const {
    return Product ? std::vector<const IAPData*>{Product.get()} : std::vector<const IAPData*>();
}

const IAPData* CohortProductStage::GetStageProduct(const std::vector<ElementId>& cohortIds) const {
    for (const CohortProductMapping& mapping : SpecificProducts) {
        if (mapping.key && std::ranges::count(cohortIds, mapping.key->Id)) return mapping.value.get();
    }
    return DefaultProduct.get();
}

std::vector<const IAPData*> CohortProductStage::GetPossibleProducts() const {
    std::vector<const IAPData*> products{DefaultProduct.get()};
    for (const CohortProductMapping& mapping : SpecificProducts) products.push_back(mapping.value.get());
    std::erase(products, nullptr);
    return products;
}

std::string CohortProductStage::ToString() const {
    std::string text = "CohortProductStage: Default = " + nameOrNull(DefaultProduct);
    for (const CohortProductMapping& mapping : SpecificProducts) {
        if (mapping.key) text += format(" {} = {}", mapping.key.name(), nameOrNull(mapping.value));
    }
    return text;
}

void IAPStagedOffer::Loaded(const Json& json, FieldReader& reader) {
    if (!BaselineProduct) reader.error(json, "it needs a BaselineProduct");
    if (std::erase(Stages, nullptr)) reader.error(json, "one of its stages is missing");
    _possibleProducts.clear();
    for (const auto& each : Stages) {
        const auto* stage = dynamic_cast<const IProductOfferStage*>(each.get());
        if (!stage) continue;
        if (stage->NotificationFrequency == DurationISO8601())
            reader.error(json, stage->ToString() + " needs a NotificationFrequency, or it is never discounted");
        for (const IAPData* product : stage->GetPossibleProducts()) _possibleProducts.push_back(product);
    }
}

void StagedOfferSettings::Loaded(const Json& json, FieldReader& reader) {
    if (RemoveAdsOffer && !std::ranges::count(StagedOffers, RemoveAdsOffer))
        reader.error(json, "RemoveAdsOffer must be one of StagedOffers, or it never moves on");
}
