#pragma once
#include "core/save/data/VariantSet.h"

// The items that the player holds, in the main campaign or in an event with an inventory of its own.
struct PlayerInventory {
    static constexpr const char* MAIN_GAME_ID = "MainGame";
    std::string Id;
    VariantSet Items;

    int GetVariantCount(ElementId variant) const { return Items.Count(variant); }
    int Count() const { return Items.TotalItems(); }
    bool RemoveItems(const VariantSet& items);  // removes all of them, or none if some are missing
    std::string ToString() const;
};

struct InventoryUpdatedEvent {
    const PlayerInventory* Inventory = nullptr;  // lasts as long as the level or mini-game
};
