#include "rewards/inventory/TestGroupVariantScalerService.h"

#include <cmath>

#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"

TestGroupVariantScalerService::TestGroupVariantScalerService()
    : _settings(Inject<ConfigService>()->GetGlobalConfig<InventorySettings>()) {}

bool TestGroupVariantScalerService::TryScale(ElementId variantId, int quantity, VariantSet& set) const {
    set = {variantId, quantity};
    const BaseItemVariant* variant = _settings.TryGetItemVariant(variantId);
    if (!variant) {
        logError("[TestGroupVariantScalerService] Unable to find an item variant that matches the ID '{}'",
                 variantId.ToString());
        return false;
    }
    const float scale =
        _settings.TestGroup == InventoryTestGroup::A ? _settings.GroupAPayoutScale : _settings.GroupBPayoutScale;
    if (std::abs(scale - 1) < 1e-6f) return false;

    const float minutes = TimeSkipArchetypeUtility::GetSkipDurationMinutes(*variant) * float(quantity) * scale;
    const VariantSet scaled =
        TimeSkipArchetypeUtility::GetConversionOutputs(minutes, _catalogProvider->Catalog().Variants());
    if (scaled.empty()) {
        logError("[TestGroupVariantScalerService] Unable to scale {}x{}, no converted elements could be found",
                 variant->ToString(), quantity);
        return false;
    }
    set = scaled;
    return true;
}
