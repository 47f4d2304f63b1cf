#include "ads/watching/package/MaxAdsService.h"

#include "ads/watching/package/AdsConfiguration.h"
#include "backend/client/PackageLog.h"
#include "outside/AdMediation.h"

bool MaxAdsService::Initialise(const AdManagerSettings& settings) {
    Log(*this, "Initialising.");
    on(_sdkProvider.OnAdEvent, &MaxAdsService::OnCallback);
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
    off(_sdkProvider.OnAdEvent, &MaxAdsService::OnCallback);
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
static std::string CallbackName(const AdCallback& news) {
    using enum AdCallback::Kinds;
    static constexpr const char* kinds[] = {"LoadFailed", "DisplayFailed",  "Displayed",  "Clicked",
                                            "Hidden",     "ReceivedReward", "RevenuePaid"};
    std::string_view kind = kinds[int(news.Kind)];
    if (news.Format == AdType::Banner && news.Kind == Displayed) kind = "Expanded";
    if (news.Format == AdType::Banner && news.Kind == Hidden) kind = "Collapsed";
    const bool isRewarded = news.Format == AdType::RewardedVideo;
    return format("On{}Ad{}", !news.Format ? "MRec" : isRewarded ? "Rewarded" : enumName(*news.Format), kind);
}

void MaxAdsService::OnCallback(const AdCallback& news) {
    Log(*this, "{} invoked.", CallbackName(news));
    if (!news.Format) return;
    const AdType format = *news.Format;
    switch (news.Kind) {
        using enum AdCallback::Kinds;
        case LoadFailed:
        case DisplayFailed: return OnAdError(format, news.Error);
        case Displayed: OnAdOpened(format, news.Ad); return OnAdStarted(format, news.Ad);
        case Clicked: return OnAdClicked(format, news.Ad);
        case Hidden: OnAdClosed(format, news.Ad); return OnAdEnded(format, news.Ad);
        case ReceivedReward: return OnAdReward(format, news.Reward, news.Ad);
        case RevenuePaid: return OnAdRevenuePaid(format, news.Ad);
    }
}
