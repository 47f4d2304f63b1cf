#pragma once
#include "rewards/inventory/ItemVariants.h"

// Items in display order: the longest time skips first, ties by name.
class ItemCatalog {
public:
    explicit ItemCatalog(std::vector<const BaseItemVariant*> variants);  // throws if an item is listed twice

    const BaseItemVariant* TryGetVariant(ElementId id) const;  // returns null for an unknown id
    const BaseItemVariant* TryGetFirst(ItemArchetype archetype) const;
    bool HasVariant(ElementId id) const { return TryGetVariant(id); }
    const std::vector<const BaseItemVariant*>& Variants() const { return _variants; }

private:
    std::vector<const BaseItemVariant*> _variants;
};

// Provides the catalog of active items. Levels and mini-games have this service.
class IActiveCatalogProvider {
public:
    virtual const ItemCatalog& Catalog() const = 0;

protected:
    ~IActiveCatalogProvider() = default;
};

// Provides the items that are active in the current campaign for the player's A/B test group.
class ActiveCatalogProvider : public LivingObject, public IActiveCatalogProvider {
public:
    ActiveCatalogProvider();
    const ItemCatalog& Catalog() const override { return _catalog; }

private:
    ItemCatalog _catalog;
};
