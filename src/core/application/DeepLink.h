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

// Something in the game that a link can open. It fits every link that has all of its LinkKeys with the same values.
struct DeepLinkBase : AssetObject {
    DeepLinkKeys LinkKeys;

    bool CheckMatchKeyValue(const DeepLinkKeys& link) const;
    virtual void OpenLink(Scope& root) = 0;
};

struct DeepLinkSettings : AssetObject {
    // Returns the first asset that fits the link; null if none does.
    DeepLinkBase* GetDeepLinkAsset(const DeepLinkKeys& link) const;
    DeepLinkBase* GetDeepLinkAsset(int index) const;  // the link at the nearest index; null if there are none
    std::vector<std::string> Links() const;           // for each asset, the shortest link that it fits

protected:
    std::vector<Asset<DeepLinkBase>> _links;
};
