#pragma once
#include "core/text/DurationText.h"
#include "engine/base/scope.h"
#include "rewards/inventory/ItemVariants.h"

class IActiveCatalogProvider;
class VariantSet;
struct InventorySettings;

struct ItemDisplaySettings : AssetObject {
    bool AllowContextFormatting = true;  // whether callers can override TimeSkipFormat
    TimeFormatOptions TimeSkipFormat = TimeFormatOptions::SequentialNumbersOnly;
};

struct DisplayContext {
    std::optional<TimeFormatOptions> TimeSkipFormat;
};

// What panels show for items. If `IsValid` is false, the description is a placeholder such as "[MISSING]".
struct DisplayValues {
    bool IsValid = false;
    LocID Title;
    std::string Description;
    int Quantity = 0;
    std::string Icon;

    std::string DisplayText() const;  // "1h", or "1hx3" for a quantity of 3
};

// Provides the title, icon and amount that panels show for items. Several time skips are shown as their total duration.
class ItemDisplayService : public LivingObject {
public:
    ItemDisplayService();

    DisplayValues GetDisplayValues(ElementId variantId, int quantity, const DisplayContext& context = {}) const;
    // For an empty set, returns the title and icon of the first active item with the archetype `hint`. The description
    // is then meaningless.
    DisplayValues GetDisplayValues(const VariantSet& set, ItemArchetype hint = ItemArchetype::None,
                                   const DisplayContext& context = {}) const;

private:
    DisplayValues TimeSkipValues(const BaseItemVariant& look, float minutes, const DisplayContext& context) const;

    Inject<IActiveCatalogProvider> _catalogProvider;
    const InventorySettings& _inventorySettings;
    const ItemDisplaySettings& _settings;
};
