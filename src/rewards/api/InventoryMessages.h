#pragma once
#include "core/save/data/VariantSet.h"

// The player's items, either in the main campaign or in an event that has its own inventory.
struct PlayerInventory {
    static constexpr const char* MAIN_GAME_ID = "MainGame";
    std::string Id;
    VariantSet Items;

    int GetVariantCount(ElementId variant) const { return Items.Count(variant); }
    int Count() const { return Items.TotalItems(); }
    bool RemoveItems(const VariantSet& items);  // removes all or nothing; returns false if any item is missing
    std::string ToString() const;
};

struct InventoryUpdatedEvent {
    const PlayerInventory* Inventory = nullptr;  // valid until the level or mini-game ends
};
