#pragma once
#include "core/config/SerializedType.h"
#include "debug/autoplayer/AutoPlayerNode.h"

// A bot profile: the node classes that it uses, in the order in which they take turns.
struct TollmarkAutoPlayerProfile : AssetObject {
    std::vector<SerializedType> Nodes;

    AutoPlayerNodes MakeNodes(Scope& level) const;  // logs and skips classes that are not nodes
};

// The bot profiles that testers can choose from.
struct TollmarkAutoPlayerProfilesContainer : AssetObject {
    std::vector<Asset<TollmarkAutoPlayerProfile>> Profiles;
};
