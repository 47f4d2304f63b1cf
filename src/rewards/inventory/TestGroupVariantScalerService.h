#pragma once
#include "core/save/data/VariantSet.h"
#include "engine/base/scope.h"

class IActiveCatalogProvider;
struct InventorySettings;

// Scales item rewards for the player's A/B test group.
class TestGroupVariantScalerService : public LivingObject {
public:
    TestGroupVariantScalerService();

    // Sets `set` to the scaled items. If this returns false, `set` contains the original items.
    bool TryScale(ElementId variantId, int quantity, VariantSet& set) const;

private:
    Inject<IActiveCatalogProvider> _catalogProvider;
    const InventorySettings& _settings;
};
