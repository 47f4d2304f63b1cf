#pragma once
#include <optional>
#include <string>

#include "engine/base/task.h"
#include "outside/ads/AdRecords.h"

struct AdResult {
    bool rewarded = false;
    // Both are empty if no ad was shown, or if it ended with an error.
    std::optional<AdRewardInfo> rewardProvider;
    std::optional<AdInfo> infoProvider;
};

// Plays rewarded video ads, and stores whether the player has removed ads.
class IAdsService {
public:
    virtual bool HasAdLoaded() const = 0;
    // Plays a video and returns whether the player gets its reward. If another video is already playing, there is no
    // reward.
    virtual Task<AdResult> PlayAd(std::string placement) = 0;

    // These functions read and set whether the player has removed ads, and so gets rewards without a video.

    virtual bool CheckHasRemovedAds() const = 0;  // returns false until the save is loaded
    virtual Task<bool> HasRemovedAds() = 0;       // waits until the save is loaded
    virtual void SetRemovedAds(bool areRemoved) = 0;

protected:
    ~IAdsService() = default;
};
