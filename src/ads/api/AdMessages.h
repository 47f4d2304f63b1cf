#pragma once
#include <string>

struct OnAdStartedEvent {
    std::string AdPlacement;
};
// Published when the player gets the reward for an ad, even if the ad failed with an error.
// IApplicationService::OnApplicationCatchUp is raised after every ad, with or without a reward.
struct OnAdFinishedEvent {
    std::string AdPlacement;
};

struct SetRemoveAdsStateEvent {
    bool removeAdsState = false;
};

// Published when ads may have been removed or restored. IAdsService::CheckHasRemovedAds returns the current state.
struct AdsRemovedUpdatedEvent {};
