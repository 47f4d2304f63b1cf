#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// The chests that the shop gives away, how often, and how many wait for the player.
struct FreeChestSettings : AssetObject, IDynamicConfig {
    int MaxStorableChests = 0;
    int MaxStorableAdChests = 2;  // each claimed free chest earns one of these, for a video
    float MinutesToRefreshChests = 0;
    int ChestIndexToDisplayNextChest = 0;               // chests from this value on are announced as rare
    std::vector<ChestTypes> freeChestValueDefinitions;  // given in this order, again and again

    ChestTypes GetValue(int index) const { return freeChestValueDefinitions.at(size_t(index)); }
    int MaxLevel() const { return int(freeChestValueDefinitions.size()) - 1; }  // the last index

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
