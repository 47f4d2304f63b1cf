#pragma once
#include "engine/data/content.h"

struct AdsSettings : AssetObject {
    Asset<struct AdsConfiguration> AdsConfiguration;
    float StagedOfferPopupCooldown = 7200;  // seconds between two offers to remove them that come by themselves
};
