#pragma once
#include <string>

struct OnAdStartedEvent {
    std::string AdPlacement;
};
// Only when it has earned its reward; IApplicationService::OnApplicationCatchUp follows every advertisement.
struct OnAdFinishedEvent {
    std::string AdPlacement;
};

struct SetRemoveAdsStateEvent {
    bool removeAdsState = false;
};

struct AdsRemovedUpdatedEvent {};  // ask IAdsService::CheckHasRemovedAds
