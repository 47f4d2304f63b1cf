#pragma once
#include "core/config/SerializedType.h"
#include "debug/autoplayer/AutoPlayerNode.h"

// A way to play: the classes of the nodes, in the order in which they take turns.
struct TollmarkAutoPlayerProfile : AssetObject {
    std::vector<SerializedType> Nodes;

    AutoPlayerNodes MakeNodes(Scope& level) const;  // a class that is no node is logged and left out
};

// Lists the profiles that testers can choose.
struct TollmarkAutoPlayerProfilesContainer : AssetObject {
    std::vector<Asset<TollmarkAutoPlayerProfile>> Profiles;
};
