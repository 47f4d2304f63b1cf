#include "rewards/inventory/ItemMigrationService.h"

#include "engine/base/log.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"

VariantSet ItemMigrationService::MigrateItems(const BaseItemVariant& variant, int quantity) const {
    VariantSet equivalent;
    if (variant.Archetype() == ItemArchetype::TimeSkip) {
        const float minutes = TimeSkipArchetypeUtility::GetSkipDurationMinutes(variant) * float(quantity);
        equivalent = TimeSkipArchetypeUtility::GetConversionOutputs(minutes, _catalogProvider->Catalog().Variants());
    }
    if (equivalent.empty())
        logError("[ItemMigrationService] Unable to find a successful conversion for {}x{} for use", variant.ToString(),
                 quantity);
    return equivalent;
}

VariantSet ItemMigrationService::GetActiveItems(const BaseItemVariant& variant, int quantity) const {
    if (_catalogProvider->Catalog().HasVariant(variant.Id)) return {variant.Id, quantity};
    return MigrateItems(variant, quantity);
}
