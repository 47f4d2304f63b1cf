#pragma once
#include <string>

struct OnAdStartedEvent {
    std::string AdPlacement;
};
// The advertisement has earned its reward. After any other one, only IApplicationService::OnApplicationCatchUp comes.
struct OnAdFinishedEvent {
    std::string AdPlacement;
};

struct SetRemoveAdsStateEvent {
    bool removeAdsState = false;
};

struct AdsRemovedUpdatedEvent {};  // ask IAdsService::CheckHasRemovedAds
