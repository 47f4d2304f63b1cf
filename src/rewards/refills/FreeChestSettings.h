#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// The shop's free chests: their sequence, how often they refill, and how many can be stored.
struct FreeChestSettings : AssetObject, IDynamicConfig {
    int MaxStorableChests = 0;
    int MaxStorableAdChests = 2;  // each claimed free chest adds one chest for watching an ad, up to this limit
    float MinutesToRefreshChests = 0;
    int ChestIndexToDisplayNextChest = 0;  // chests with at least this ChestTypes value are announced as rare
    std::vector<ChestTypes> freeChestValueDefinitions;  // the sequence of chests, which repeats

    ChestTypes GetValue(int index) const { return freeChestValueDefinitions.at(size_t(index)); }
    int MaxLevel() const { return int(freeChestValueDefinitions.size()) - 1; }  // the last index

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
