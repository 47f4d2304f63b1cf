#include "analytics/api/AdParameters.h"

#include "ads/api/IAdsService.h"

Json AdParameters(const AdResult& ad) {
    const AdInfo info = ad.infoProvider.value_or(AdInfo{"adError", "adError", "adError"});
    Json parameters = Json::object();
    parameters.set("adType", "RewardedVideo");
    parameters.set("adSourceID", info.AdUnitIdentifier);
    parameters.set("adSourceName", info.Placement);
    parameters.set("networkSDK", info.NetworkName);
    parameters.set("adBarterSequence", 0);
    parameters.set("loadTime", 0);
    return parameters;
}
