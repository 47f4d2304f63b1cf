#pragma once
#include <optional>

#include "collections/api/IMetaWumbleInfo.h"
#include "engine/base/living.h"

// The magic Wumbles that the player collects. There are none yet.
class MetaWumbleService : public Living, public IMetaWumbleInfo {
public:
    bool CanGetNewWumblesFromNextLevel() const override { return false; }
    void TryBackFillData() {}  // once, for levels that were played before there were any
    // The first of this campaign that a level brings, counted from 1; not one that is unlocked by hand.
    std::optional<ElementId> TryGetWumbleUnlockedAt(int /*level*/) const { return {}; }
    std::vector<MetaWumbleCopies> GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes, int,
                                                                std::string_view) const override {
        return {};
    }
};
