#pragma once
#include "core/save/data/VariantSet.h"
#include "engine/base/scope.h"

class IActiveCatalogProvider;
struct BaseItemVariant;

// Turns items that are not active in this campaign into active ones of about the same worth.
class ItemMigrationService : public LivingObject {
public:
    // Returns active items of about the same worth. If there are none, logs an error and returns an empty set.
    VariantSet MigrateItems(const BaseItemVariant& variant, int quantity) const;
    // Returns the items themselves if they are active, and otherwise what MigrateItems returns for them.
    VariantSet GetActiveItems(const BaseItemVariant& variant, int quantity) const;

private:
    Inject<IActiveCatalogProvider> _catalogProvider;
};
