#pragma once
#include <vector>

#include "core/util/FunctionRef.h"
#include "engine/data/content.h"
#include "outside/ads/AdRecords.h"

struct AdTypeSettings {
    ::AdType AdType{};
    float Cooldown = 0;  // in seconds after an ad of this type; see AdManager::IsAdOnCooldown
    bool LoadOnStart = true, ReloadOnClose = true;
    std::vector<::AdType> AdTypeCooldownResets{};  // types whose cooldowns also restart when an ad of this type closes
    FIELDS(Cooldown, LoadOnStart, ReloadOnClose, AdTypeCooldownResets)
};

// This game's IDs at the ad mediation service. A format without a unit ID is neither loaded nor shown.
struct MaxSdkSettings {
    std::string SdkKey;
    std::string AppOpenAdUnitID, RewardedAdUnitID, InterstitialAdUnitID, BannerAdUnitID;
    std::vector<std::string> TestDeviceAdvertisingIdentifiers;
    bool UseVerboseLogging = true;
    FIELDS(SdkKey, AppOpenAdUnitID, RewardedAdUnitID, InterstitialAdUnitID, BannerAdUnitID,
           TestDeviceAdvertisingIdentifiers, UseVerboseLogging)

    const std::string* UnitOf(AdType format) const;  // returns null unless `format` is exactly one format
};

struct AdsConfiguration : AssetObject {
    static constexpr const char* LogPackage = "Ads";

    AdTypeSettings AppOpenAdsSettings{AdType::AppOpen, 90}, BannerAdsSettings{AdType::Banner},
        InterstitialAdsSettings{AdType::Interstitial, 90}, RewardedAdsSettings{AdType::RewardedVideo};
    struct MaxSdkSettings MaxSdkSettings;

    const AdTypeSettings* GetAdTypeSettings(AdType format) const;  // null unless `format` is a single format
    std::vector<const AdTypeSettings*> GetAllAdTypeSettings(FunctionRef<bool(const AdTypeSettings&)> keep = {}) const;
};
