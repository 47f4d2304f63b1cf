#include "ads/watching/package/MaxAdsService.h"

#include "ads/watching/package/AdsConfiguration.h"
#include "backend/client/PackageLog.h"
#include "outside/AdMediation.h"

bool MaxAdsService::Initialise(const AdManagerSettings& settings) {
    Log(*this, "Initialising.");
    on(_sdkProvider.OnAdEvent, &MaxAdsService::HandleAdEvent);
    _sdkProvider.SetVerboseLogging(_sdkSettings.UseVerboseLogging);
    _sdkProvider.SetTestDeviceAdvertisingIdentifiers(_sdkSettings.TestDeviceAdvertisingIdentifiers);
    _sdkProvider.SetHasUserConsent(settings.HasUserConsent);
    _sdkProvider.SetSdkKey(_sdkSettings.SdkKey);
    _sdkProvider.InitializeSdk();
    if (settings.UserId.find_first_not_of(" \t\r\n") != std::string::npos) _sdkProvider.SetUserId(settings.UserId);
    Log(*this, "Initialisation complete.");
    return true;
}

void MaxAdsService::Shutdown() {
    Log(*this, "Shutting down.");
    if (_isBannerLoaded) _sdkProvider.DestroyBanner(_sdkSettings.BannerAdUnitID);
    off(_sdkProvider.OnAdEvent, &MaxAdsService::HandleAdEvent);
    Log(*this, "Shutdown complete.");
}

bool MaxAdsService::IsAdAvailable(AdType format) const {
    if (format == AdType::Banner) return _isBannerLoaded;
    const std::string* unit = _sdkSettings.UnitOf(format);
    return unit && _sdkProvider.IsAdReady(format, *unit);
}

bool MaxAdsService::LoadAd(AdType format) {
    const std::string* unit = _sdkSettings.UnitOf(format);
    if (!unit) {
        LogError(*this, "Cannot load unhandled AdType: {}", int(format));
        return false;
    }
    Log(*this, "Loading {}.", enumName(format));
    if (unit->empty()) {
        LogError(*this, "Cannot load {} when its ad unit is empty.", enumName(format));
        return false;
    }
    if (format == AdType::Banner)
        LoadBanner();
    else
        _sdkProvider.LoadAd(format, *unit);
    return true;
}

void MaxAdsService::LoadBanner() {
    const std::string& unit = _sdkSettings.BannerAdUnitID;
    _sdkProvider.LoadAd(AdType::Banner, unit);
    _isBannerLoaded = true;
    _sdkProvider.CreateBanner(unit);
    _sdkProvider.SetBannerBackgroundColor(unit, {0, 0, 0, 1});
}

bool MaxAdsService::ShowAd(AdType format, const std::string& placement) {
    const std::string* unit = _sdkSettings.UnitOf(format);
    if (!unit) {
        LogError(*this, "Unhandled {}: {}", "AdType", int(format));
        return false;
    }
    Log(*this, "Showing {}. {}: {}", enumName(format), "placement", placement);
    if (unit->empty()) {
        LogError(*this, "Cannot show {} when its ad unit is empty.", enumName(format));
        return false;
    }
    if (format != AdType::Banner) return _sdkProvider.ShowAd(format, *unit, placement);
    if (!_isBannerLoaded) LoadBanner();
    _sdkProvider.ShowBanner(*unit);
    return true;
}

void MaxAdsService::HideBanner() { _sdkProvider.HideBanner(_sdkSettings.BannerAdUnitID); }

// The name of a callback for the log, such as "OnRewardedAdHidden".
static std::string CallbackName(const AdEvent& event) {
    using enum AdEvent::Kinds;
    static constexpr const char* kinds[] = {"LoadFailed", "DisplayFailed",  "Displayed",  "Clicked",
                                            "Hidden",     "ReceivedReward", "RevenuePaid"};
    std::string_view kind = kinds[int(event.Kind)];
    if (event.Format == AdType::Banner && event.Kind == Displayed) kind = "Expanded";
    if (event.Format == AdType::Banner && event.Kind == Hidden) kind = "Collapsed";
    const bool isRewarded = event.Format == AdType::RewardedVideo;
    return format("On{}Ad{}", !event.Format ? "MRec" : isRewarded ? "Rewarded" : enumName(*event.Format), kind);
}

void MaxAdsService::HandleAdEvent(const AdEvent& event) {
    Log(*this, "{} invoked.", CallbackName(event));
    if (!event.Format) return;
    const AdType format = *event.Format;
    switch (event.Kind) {
        using enum AdEvent::Kinds;
        case LoadFailed:
        case DisplayFailed: return OnAdError(format, event.Error);
        case Displayed: OnAdOpened(format, event.Ad); return OnAdStarted(format, event.Ad);
        case Clicked: return OnAdClicked(format, event.Ad);
        case Hidden: OnAdClosed(format, event.Ad); return OnAdEnded(format, event.Ad);
        case ReceivedReward: return OnAdReward(format, event.Reward, event.Ad);
        case RevenuePaid: return OnAdRevenuePaid(format, event.Ad);
    }
}
