#pragma once
#include "core/text/DurationText.h"
#include "engine/base/scope.h"
#include "rewards/inventory/ItemVariants.h"

class IActiveCatalogProvider;
class VariantSet;
struct InventorySettings;

struct ItemDisplaySettings : AssetObject {
    bool AllowContextFormatting = true;  // a caller's format replaces TimeSkipFormat
    TimeFormatOptions TimeSkipFormat = TimeFormatOptions::SequentialNumbersOnly;
};

struct DisplayContext {
    std::optional<TimeFormatOptions> TimeSkipFormat;
};

// What a panel shows of items. If `IsValid` is false, the description is a code like "[MISSING]".
struct DisplayValues {
    bool IsValid = false;
    LocID Title;
    std::string Description;
    int Quantity = 0;
    std::string Icon;

    std::string DisplayText() const;  // "1h"; with a quantity of 3 "1hx3"
};

// Gives items their title, icon and amount. Time skips are shown as the time that they skip together.
class ItemDisplayService : public LivingObject {
public:
    ItemDisplayService();

    DisplayValues GetDisplayValues(ElementId variantId, int quantity, const DisplayContext& context = {}) const;
    // An empty set gets the title and icon of the first active item with the archetype `hint`. Its Description then
    // means nothing.
    DisplayValues GetDisplayValues(const VariantSet& set, ItemArchetype hint = ItemArchetype::None,
                                   const DisplayContext& context = {}) const;

private:
    DisplayValues TimeSkipValues(const BaseItemVariant& look, float minutes, const DisplayContext& context) const;

    Inject<IActiveCatalogProvider> _catalogProvider;
    const InventorySettings& _inventorySettings;
    const ItemDisplaySettings& _settings;
};
