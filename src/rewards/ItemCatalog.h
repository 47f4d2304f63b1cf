#pragma once
#include "core/config/IdentifiedAsset.h"

ENUM(ItemArchetype, None, TimeSkip)

// An item of the player's inventory, such as a time skip of an hour.
struct BaseItemVariant : IdentifiedAsset {
    virtual ItemArchetype Archetype() const = 0;
};

// All items of a campaign.
class ItemCatalog {
public:
    explicit ItemCatalog(std::vector<const BaseItemVariant*> variants) : _variants(std::move(variants)) {}

    const BaseItemVariant* TryGetVariant(ElementId id) const {  // null for an unknown one
        for (const BaseItemVariant* each : _variants) {
            if (each->Id == id) return each;
        }
        return nullptr;
    }

private:
    std::vector<const BaseItemVariant*> _variants;
};

// Levels and mini-games have one.
class IActiveCatalogProvider {
public:
    virtual const ItemCatalog& Catalog() const = 0;

protected:
    ~IActiveCatalogProvider() = default;
};
