#pragma once
#include <optional>
#include <string>

#include "engine/base/task.h"

// Which advertisement was shown, for analytics.
struct AdInfo {
    std::string AdUnitIdentifier, NetworkName, Placement;
};

struct AdResult {
    bool rewarded = false;
    std::optional<AdInfo> infoProvider;  // none for a player without advertisements, or when an error ended it
};

// Videos that the player watches for a reward.
class IAdsService {
public:
    virtual bool HasAdLoaded() const = 0;
    virtual Task<AdResult> PlayAd(std::string placement) = 0;

    // A player who has removed them gets every reward without a video.
    virtual bool CheckHasRemovedAds() const = 0;  // false until the save is there
    virtual Task<bool> HasRemovedAds() = 0;       // waits for the save
    virtual void SetRemovedAds(bool areRemoved) = 0;

protected:
    ~IAdsService() = default;
};
