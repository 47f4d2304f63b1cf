#include "ads/watching/package/AdsConfiguration.h"

#include "backend/client/PackageLog.h"

CONTENT(AdsConfiguration, AppOpenAdsSettings, BannerAdsSettings, InterstitialAdsSettings, RewardedAdsSettings,
        MaxSdkSettings)

const std::string* MaxSdkSettings::UnitOf(AdType format) const {
    switch (format) {
        case AdType::AppOpen: return &AppOpenAdUnitID;
        case AdType::Banner: return &BannerAdUnitID;
        case AdType::Interstitial: return &InterstitialAdUnitID;
        case AdType::RewardedVideo: return &RewardedAdUnitID;
    }
    return nullptr;
}

const AdTypeSettings* AdsConfiguration::GetAdTypeSettings(AdType format) const {
    const auto found = GetAllAdTypeSettings([format](const AdTypeSettings& each) { return each.AdType == format; });
    if (!found.empty()) return found.front();
    LogError(*this, "Failed to recognize AdType: {}", int(format));
    return nullptr;
}

std::vector<const AdTypeSettings*> AdsConfiguration::GetAllAdTypeSettings(
    FunctionRef<bool(const AdTypeSettings&)> keep) const {
    std::vector all{&AppOpenAdsSettings, &BannerAdsSettings, &InterstitialAdsSettings, &RewardedAdsSettings};
    if (keep) std::erase_if(all, [&](const AdTypeSettings* each) { return !keep(*each); });
    return all;
}
