#include "core/application/DeepLink.h"

#include <algorithm>

CONTENT(DeepLinkBase, LinkKeys)
CONTENT(DeepLinkSettings, _links)

bool DeepLinkBase::CheckMatchKeyValue(const DeepLinkKeys& link) const {
    return std::ranges::all_of(LinkKeys, [&](const auto& own) {
        const auto found = link.find(own.first);
        return found != link.end() && found->second == own.second;
    });
}

DeepLinkBase* DeepLinkSettings::GetDeepLinkAsset(const DeepLinkKeys& link) const {
    for (const Asset<DeepLinkBase>& asset : _links) {
        if (asset && asset->CheckMatchKeyValue(link)) return asset.get();
    }
    return nullptr;
}

DeepLinkBase* DeepLinkSettings::GetDeepLinkAsset(int index) const {
    return _links.empty() ? nullptr : _links[size_t(std::clamp(index, 0, int(_links.size()) - 1))].get();
}

std::vector<std::string> DeepLinkSettings::Links() const {
    std::vector<std::string> links;
    for (const Asset<DeepLinkBase>& asset : _links) {
        std::string keys;
        for (const auto& [key, value] : asset->LinkKeys) keys += (keys.empty() ? "" : "/") + key + "." + value;
        links.push_back(std::string(DeepLinkScheme) + keys);
    }
    return links;
}
