#include "ads/watching/AdReports.h"

#include <utility>

#include "ads/watching/package/AdManager.h"
#include "core/util/NetworkCheck.h"
#include "engine/base/log.h"

using ServeStatus = AdAnalyticEvent::ServeStatus;

static AdParameters ParametersOfError(AdType type, const AdErrorInfo& error) {
    AdParameters parameters;
    parameters.adType = enumName(type);
    parameters.adSourceID = error.AdLoadFailureInfo;
    parameters.adSourceName = format("ad error: {} {}", error.ErrorCode, error.MediatedNetworkErrorCode);
    parameters.networkSDK = format("{} -- {}, {} -- {}", error.Message, error.MediatedNetworkErrorMessage,
                                   error.NetworkName, error.TestNetworkName);
    return parameters;
}

void AdReports::ListenTo(AdManager& manager) {
    const auto report = [this](Event<AdType, const AdInfo&>& event, ServeStatus status) {
        on(event, [this, status](AdType type, const AdInfo& ad) { ReportAndFlush(status, {type, ad}); });
    };
    report(manager.OnAdStarted, ServeStatus::Started);
    report(manager.OnAdOpened, ServeStatus::Opened);
    report(manager.OnAdClosed, ServeStatus::Ended);
    report(manager.OnAdEnded, ServeStatus::Ended);
    on(manager.OnAdClicked,
       [](AdType type, const AdInfo& ad) { publish(AdAnalyticEvent{ServeStatus::Clicked, {type, ad}}); });
    on(manager.OnAdReward, [this](AdType type, const AdRewardInfo&, const AdInfo& ad) {
        publish(FirebaseAdEvent{"ad_reward", ad});
        ReportAndFlush(ServeStatus::Finished, {type, ad});
    });
    on(manager.OnAdError, [this](AdType type, const AdErrorInfo& error) {
        logError("Ad Error - Type: {}, Code: {} -- {}, Info: {}, Message: {} -- {}, Network: {} -- {}", enumName(type),
                 error.ErrorCode, error.MediatedNetworkErrorCode, error.AdLoadFailureInfo, error.Message,
                 error.MediatedNetworkErrorMessage, error.NetworkName, error.TestNetworkName);
        ReportAndFlush(ServeStatus::Error, ParametersOfError(type, error));
    });
    on(manager.OnAdRevenuePaid, [](AdType, const AdInfo& ad) {
        publish(FirebaseAdEvent{"ad_impression", ad});
        publish(AdjustAdRevenueEvent{ad});
    });
}

void AdReports::ReportAndFlush(ServeStatus status, AdParameters parameters) {
    publish(AdAnalyticEvent{status, parameters});
    if (const std::optional<float> loadTime = std::exchange(_heldLoadTime, {})) {
        AdAnalyticEvent loaded{ServeStatus::Loaded, parameters};
        loaded.AdParameters.loadTime = *loadTime;
        publish(loaded);
    }
    if (std::exchange(_isTapHeld, false)) publish(AdAnalyticEvent{ServeStatus::Tapped, parameters});
}

void AdReports::MeasureLoadTime(bool isLoaded) {
    if (!_networkCheck->Reachable) {
        if (_loadingSeconds) _loadingSeconds = 0;
    } else if (!isLoaded) {
        _loadingSeconds = _loadingSeconds.value_or(0) + float(Game::current().frameTime());
    } else if (_loadingSeconds) {
        _heldLoadTime = std::exchange(_loadingSeconds, {});
        logInfo("OnAdLoaded_{}", *_heldLoadTime);
    }
}
