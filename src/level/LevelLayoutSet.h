#pragma once
#include "core/config/IDynamicConfig.h"
#include "engine/content.h"

// The levels of a campaign, in the order in which they are played.
struct LevelLayoutSet : AssetObject, IDynamicConfig {
    std::vector<Asset<struct LevelLayout>> levels;

    // Counted from 0; -1 when there is none. An id is a layout's name in any case of letters.
    int GetLevelIndexForId(std::string_view id) const;
};
