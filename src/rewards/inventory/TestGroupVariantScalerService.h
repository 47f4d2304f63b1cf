#pragma once
#include "core/save/data/VariantSet.h"
#include "engine/base/scope.h"

class IActiveCatalogProvider;
struct InventorySettings;

// Scales rewards of items by the factor for the player's test group.
class TestGroupVariantScalerService : public LivingObject {
public:
    TestGroupVariantScalerService();

    // Puts the scaled items into `set`. If it returns false, `set` has the items unscaled.
    bool TryScale(ElementId variantId, int quantity, VariantSet& set) const;

private:
    Inject<IActiveCatalogProvider> _catalogProvider;
    const InventorySettings& _settings;
};
