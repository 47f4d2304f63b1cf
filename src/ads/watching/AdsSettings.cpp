#include "ads/api/AdsSettings.h"
#include "ads/watching/package/AdsConfiguration.h"

CONTENT(AdsSettings, AdsConfiguration, StagedOfferPopupCooldown)
