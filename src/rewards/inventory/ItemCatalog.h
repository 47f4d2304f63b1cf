#pragma once
#include "rewards/inventory/ItemVariants.h"

// Items in the order in which panels list them: the longest time skips first, equally long ones by name.
class ItemCatalog {
public:
    explicit ItemCatalog(std::vector<const BaseItemVariant*> variants);  // throws when an id repeats

    const BaseItemVariant* TryGetVariant(ElementId id) const;  // returns null for an unknown id
    const BaseItemVariant* TryGetFirst(ItemArchetype archetype) const;
    bool HasVariant(ElementId id) const { return TryGetVariant(id); }
    const std::vector<const BaseItemVariant*>& Variants() const { return _variants; }

private:
    std::vector<const BaseItemVariant*> _variants;
};

// Has the catalog of the items that are active. Levels and mini-games have such a provider.
class IActiveCatalogProvider {
public:
    virtual const ItemCatalog& Catalog() const = 0;

protected:
    ~IActiveCatalogProvider() = default;
};

// The items that are active in the campaign being played, for the player's test group.
class ActiveCatalogProvider : public LivingObject, public IActiveCatalogProvider {
public:
    ActiveCatalogProvider();
    const ItemCatalog& Catalog() const override { return _catalog; }

private:
    ItemCatalog _catalog;
};
