#include "rewards/inventory/ItemDisplayService.h"

#include "core/config/ConfigService.h"
#include "engine/base/format.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"

CONTENT(ItemDisplaySettings, AllowContextFormatting, TimeSkipFormat)

std::string DisplayValues::DisplayText() const {
    return Quantity >= 2 ? format("{}x{}", Description, Quantity) : Description;
}

ItemDisplayService::ItemDisplayService()
    : _inventorySettings(Inject<ConfigService>()->GetGlobalConfig<InventorySettings>()),
      _settings(Inject<ConfigService>()->GetGlobalConfig<ItemDisplaySettings>()) {}

DisplayValues ItemDisplayService::GetDisplayValues(ElementId variantId, int quantity,
                                                   const DisplayContext& context) const {
    const BaseItemVariant* variant = _inventorySettings.TryGetItemVariant(variantId);
    if (!variant) return {.Description = "[MISSING]"};
    return TimeSkipValues(*variant, TimeSkipArchetypeUtility::GetSkipDurationMinutes(*variant) * float(quantity),
                          context);
}

DisplayValues ItemDisplayService::GetDisplayValues(const VariantSet& set, ItemArchetype hint,
                                                   const DisplayContext& context) const {
    if (!_inventorySettings.IsSetArchetypeUniform(set)) return {.Description = "[MIXED_ARCHETYPE]"};
    if (set.empty()) {
        if (hint == ItemArchetype::None) return {.Description = "[UNKNOWN_SET]"};
        for (const BaseItemVariant* variant : _catalogProvider->Catalog().Variants()) {
            if (variant->Archetype() == hint) return TimeSkipValues(*variant, 0, context);
        }
        return {.Description = "[NO_DEFAULT]"};
    }
    const BaseItemVariant* look = nullptr;  // the first item with an icon, if there is one
    float minutes = 0;
    for (const auto& [id, count] : set) {
        const BaseItemVariant* variant = _inventorySettings.TryGetItemVariant(id);
        if (!look || look->Icon.empty()) look = variant;
        minutes += TimeSkipArchetypeUtility::GetSkipDurationMinutes(*variant) * float(count);
    }
    return TimeSkipValues(*look, minutes, context);
}

DisplayValues ItemDisplayService::TimeSkipValues(const BaseItemVariant& look, float minutes,
                                                 const DisplayContext& context) const {
    const bool callerDecides = _settings.AllowContextFormatting && context.TimeSkipFormat;
    const TimeFormatOptions options = callerDecides ? *context.TimeSkipFormat : _settings.TimeSkipFormat;
    return {.IsValid = true,
            .Title = look.Title,
            .Description = GetFormattedTimeFromSeconds(minutes * 60, options, 4, /*roundUp*/ false, /*daysMax*/ true),
            .Quantity = 1,
            .Icon = look.Icon};
}
