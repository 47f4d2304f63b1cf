#include "app/links/DeepLinkService.h"

#include <utility>

#include "app/api/GameModeMessages.h"
#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "engine/platform/events.h"
#include "engine/platform/options.h"

DeepLinkService::DeepLinkService() {
    on(&DeepLinkService::CheckDeepLink);
    on([this](const ActiveScopeDisposedEvent&) { off(&DeepLinkService::DeepLinkActivated); });
}

void DeepLinkService::CheckDeepLink(const DeepLinkCheckEvent& message) {
    // Listen for links only while a level is running. At other times, links wait in the program's LinkMailbox.
    on(&DeepLinkService::DeepLinkActivated);
    // Handle the launch link only once, not on every level load.
    const std::string link = message.DeepLink.empty() ? std::exchange(_options->link, "") : message.DeepLink;
    if (!link.empty()) DeepLinkActivated({link});
}

// Splits a link into its key.value parts, and skips parts of any other form. If a key is repeated, its first value
// wins.
DeepLinkKeys DeepLinkService::GetKeys(std::string_view link) {
    DeepLinkKeys keys;
    while (!link.empty()) {
        const std::string_view part = link.substr(0, link.find('/'));
        link.remove_prefix(std::min(part.size() + 1, link.size()));
        const size_t dot = part.find('.');
        if (dot == part.npos || part.find('.', dot + 1) != part.npos) continue;
        logInfo("Key:{}={}", part.substr(0, dot), part.substr(dot + 1));
        keys.emplace(part.substr(0, dot), part.substr(dot + 1));
    }
    return keys;
}

void DeepLinkService::DeepLinkActivated(const LinkOpened& opened) {
    const std::string& link = opened.link;
    if (!link.starts_with(DeepLinkScheme)) return logError("Format of deep link is incorrect, ->{}<-", link);
    const DeepLinkKeys keys = GetKeys(std::string_view(link).substr(DeepLinkScheme.size()));
    DeepLinkBase* asset = _configService->GetGlobalConfig<DeepLinkSettings>().GetDeepLinkAsset(keys);
    if (!asset) return logWarning("The link {} leads to nothing in this version", link);
    try {
        asset->OpenLink(*_scope);
    } catch (const std::exception& error) {
        logError("{}: {}", link, error.what());
    }
}
