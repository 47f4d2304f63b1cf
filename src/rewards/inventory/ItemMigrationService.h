#pragma once
#include "core/save/data/VariantSet.h"
#include "engine/base/scope.h"

class IActiveCatalogProvider;
struct BaseItemVariant;

// Converts items that are not active in the current campaign to active ones of similar value.
class ItemMigrationService : public LivingObject {
public:
    // Returns active items of similar value. If there are none, logs an error and returns an empty set.
    VariantSet MigrateItems(const BaseItemVariant& variant, int quantity) const;
    // Returns the items unchanged if they are active, otherwise the result of MigrateItems.
    VariantSet GetActiveItems(const BaseItemVariant& variant, int quantity) const;

private:
    Inject<IActiveCatalogProvider> _catalogProvider;
};
