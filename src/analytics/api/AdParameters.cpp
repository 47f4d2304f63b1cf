#include "analytics/api/AdParameters.h"

#include "ads/api/IAdsService.h"

AdParameters::AdParameters(AdType type, const AdInfo& ad)
    : adType(enumName(type)), adSourceID(ad.AdUnitIdentifier), adSourceName(ad.Placement), networkSDK(ad.NetworkName) {}

AdParameters::AdParameters(const AdResult& ad)
    : AdParameters(AdType::RewardedVideo, ad.infoProvider.value_or(AdInfo{"adError", "adError", "adError", ""})) {}

AdParameters::operator Json() const { return toJson(*this); }
