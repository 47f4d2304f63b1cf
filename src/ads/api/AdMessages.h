#pragma once
#include <string>

struct OnAdStartedEvent {
    std::string AdPlacement;
};
// Published when an advertisement is over and the player gets its reward, even after an error. When it ends without a
// reward, only IApplicationService::OnApplicationCatchUp is raised.
struct OnAdFinishedEvent {
    std::string AdPlacement;
};

struct SetRemoveAdsStateEvent {
    bool removeAdsState = false;
};

// Sent when the advertisements may have been removed or brought back. IAdsService::CheckHasRemovedAds tells which.
struct AdsRemovedUpdatedEvent {};
