#pragma once
#include "core/save/data/VariantSet.h"
#include "engine/base/scope.h"

class IActiveCatalogProvider;
struct BaseItemVariant;

// Turns items that are not active in this campaign into active ones that are worth the same.
class ItemMigrationService : public Living {
public:
    VariantSet MigrateItems(const BaseItemVariant& variant, int quantity) const;  // empty, and logged, when it cannot
    // The items themselves where they are active, else what they migrate to.
    VariantSet GetActiveItems(const BaseItemVariant& variant, int quantity) const;

private:
    Inject<IActiveCatalogProvider> _catalogProvider;
};
