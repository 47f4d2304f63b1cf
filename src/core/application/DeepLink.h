#pragma once
#include <map>

#include "engine/data/content.h"

class Scope;

inline constexpr std::string_view DeepLinkScheme = "tollmark://";

// Opens the link that a message brings or, without one, the link that the game was started with.
struct DeepLinkCheckEvent {
    std::string DeepLink;
};

using DeepLinkKeys = std::map<std::string, std::string>;

// What a link into the game opens. It fits every link that has all its keys.
struct DeepLinkBase : AssetObject {
    DeepLinkKeys LinkKeys;

    bool CheckMatchKeyValue(const DeepLinkKeys& link) const;
    virtual void OpenLink(Scope& root) = 0;
};

struct DeepLinkSettings : AssetObject {
    DeepLinkBase* GetDeepLinkAsset(const DeepLinkKeys& link) const;  // the first that fits; null if none does
    DeepLinkBase* GetDeepLinkAsset(int index) const;                 // the nearest; null if there are none
    std::vector<std::string> Links() const;                          // the shortest to each, as one would type them

protected:
    std::vector<Asset<DeepLinkBase>> _links;
};
