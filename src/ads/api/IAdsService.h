#pragma once
#include <optional>
#include <string>

#include "engine/base/task.h"
#include "outside/ads/AdRecords.h"

struct AdResult {
    bool rewarded = false;
    // Both are empty when no advertisement was shown, or when it ended with an error.
    std::optional<AdRewardInfo> rewardProvider;
    std::optional<AdInfo> infoProvider;
};

// Videos that the player watches for a reward.
class IAdsService {
public:
    virtual bool HasAdLoaded() const = 0;
    // Plays a video and returns whether the player gets its reward. While another video plays, there is no reward.
    virtual Task<AdResult> PlayAd(std::string placement) = 0;

    // These functions are about the removal of advertisements, after which rewards no longer need a video.

    virtual bool CheckHasRemovedAds() const = 0;  // returns false until the save is loaded
    virtual Task<bool> HasRemovedAds() = 0;       // waits until the save is loaded
    virtual void SetRemovedAds(bool areRemoved) = 0;

protected:
    ~IAdsService() = default;
};
