#pragma once
#include "ads/api/AdMessages.h"
#include "engine/base/message.h"
#include "support/driver.h"

// After the tap on a violet button.
inline void watchAd(Driver& game) { game.frame(); }  // to its end

inline void removeAds(Driver&) { publish(SetRemoveAdsStateEvent{.removeAdsState = true}); }  // as their purchase does
