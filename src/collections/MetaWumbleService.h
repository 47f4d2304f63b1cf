#pragma once
#include "collections/api/IMetaWumbleInfo.h"
#include "engine/base/living.h"

// The magic Wumbles that the player collects. There are none yet.
class MetaWumbleService : public Living, public IMetaWumbleInfo {
public:
    bool CanGetNewWumblesFromNextLevel() const override { return false; }
    void TryBackFillData() {}  // once, for levels that were played before there were any
    std::vector<MetaWumbleCopies> GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes, int,
                                                                std::string_view) const override {
        return {};
    }
};
