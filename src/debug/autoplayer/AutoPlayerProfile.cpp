#include "debug/autoplayer/AutoPlayerProfile.h"

#include "engine/base/log.h"

CONTENT(TollmarkAutoPlayerProfile, Nodes)
CONTENT(TollmarkAutoPlayerProfilesContainer, Profiles)

AutoPlayerNodes TollmarkAutoPlayerProfile::MakeNodes(Scope& level) const {
    const Scope::Injecting here(level);
    AutoPlayerNodes nodes;
    for (const SerializedType& type : Nodes) {
        if (auto* node = type.TryCreateInstance<AutoPlayerNode>())
            nodes.emplace_back(node);
        else
            logError("{}: {} is no node of the auto-player", address(), type.ToString());
    }
    return nodes;
}
