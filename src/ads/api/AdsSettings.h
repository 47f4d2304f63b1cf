#pragma once
#include "engine/data/content.h"

struct AdsSettings : AssetObject {
    Asset<struct AdsConfiguration> AdsConfiguration;
    float StagedOfferPopupCooldown = 7200;  // seconds between automatic "remove ads" popups; new offer stages ignore it
};
