#pragma once
#include "core/save/data/VariantSet.h"
#include "engine/base/scope.h"

class IActiveCatalogProvider;
struct InventorySettings;

// Scales rewards of items by what the player's test group is paid.
class TestGroupVariantScalerService : public Living {
public:
    TestGroupVariantScalerService();

    // Whether they were scaled. If not, the set holds them as they are.
    bool TryScale(ElementId variantId, int quantity, VariantSet& set) const;

private:
    Inject<IActiveCatalogProvider> _catalogProvider;
    const InventorySettings& _settings;
};
