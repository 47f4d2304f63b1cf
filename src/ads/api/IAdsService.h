#pragma once
#include <optional>
#include <string>

#include "engine/base/task.h"
#include "outside/ads/AdRecords.h"

struct AdResult {
    bool rewarded = false;
    // None for a player without advertisements, or when an error ended it.
    std::optional<AdRewardInfo> rewardProvider;
    std::optional<AdInfo> infoProvider;
};

// Videos that the player watches for a reward.
class IAdsService {
public:
    virtual bool HasAdLoaded() const = 0;
    virtual Task<AdResult> PlayAd(std::string placement) = 0;  // while one plays, another earns nothing

    // A player who has removed them gets every reward without a video.
    virtual bool CheckHasRemovedAds() const = 0;  // false until the save is there
    virtual Task<bool> HasRemovedAds() = 0;       // waits for the save
    virtual void SetRemovedAds(bool areRemoved) = 0;

protected:
    ~IAdsService() = default;
};
