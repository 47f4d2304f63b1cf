#pragma once
#include "ads/api/IAdsService.h"
#include "engine/base/living.h"

// Plays the videos that pay rewards. There are none yet: it pays at once.
class TollmarkAdsService : public Living, public IAdsService {
public:
    bool HasAdLoaded() const override { return !Refuses; }
    bool HasRemovedAds() const override { return AdsRemoved; }
    Task<AdResult> PlayAd(std::string) override { co_return AdResult{.rewarded = AdsRemoved || !Refuses}; }

    bool Refuses = false, AdsRemoved = false;  // for tests
};
