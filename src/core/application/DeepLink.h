#pragma once
#include <map>

#include "engine/data/content.h"

class Scope;

inline constexpr std::string_view DeepLinkScheme = "tollmark://";

// Asks the game to open `DeepLink` or, if it is empty, the link that the game was started with.
struct DeepLinkCheckEvent {
    std::string DeepLink;
};

using DeepLinkKeys = std::map<std::string, std::string>;

// The target of a deep link. A link matches if it contains all LinkKeys with the same values.
struct DeepLinkBase : AssetObject {
    DeepLinkKeys LinkKeys;

    bool CheckMatchKeyValue(const DeepLinkKeys& link) const;
    virtual void OpenLink(Scope& root) = 0;
};

struct DeepLinkSettings : AssetObject {
    // Returns the first asset that matches the link, or null.
    DeepLinkBase* GetDeepLinkAsset(const DeepLinkKeys& link) const;
    // Returns the asset at `index`, clamped to the valid range. Null if there are no assets.
    DeepLinkBase* GetDeepLinkAsset(int index) const;
    std::vector<std::string> Links() const;  // the shortest matching link for each asset

protected:
    std::vector<Asset<DeepLinkBase>> _links;
};
