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
    virtual bool HasRemovedAds() const = 0;  // then rewards come without a video
    virtual Task<AdResult> PlayAd(std::string placement) = 0;

protected:
    ~IAdsService() = default;
};
