#include "ads/api/AdsSettings.h"

CONTENT(AdsSettings, StagedOfferPopupCooldown)
