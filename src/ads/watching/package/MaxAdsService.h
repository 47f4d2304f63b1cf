#pragma once
#include "ads/watching/package/AdService.h"

class IAdMediation;
struct AdEvent;
struct MaxSdkSettings;

// Loads and shows ads of all four formats through the ad mediation service, and forwards its events.
class MaxAdsService : public AdService {
public:
    MaxAdsService(const MaxSdkSettings& sdkSettings, IAdMediation& sdkProvider)
        : _sdkSettings(sdkSettings), _sdkProvider(sdkProvider) {}
    ~MaxAdsService() override { end(); }

    const char* Name() const override { return "Nolberg.Ads.MaxAdsService"; }
    bool Initialise(const AdManagerSettings& settings) override;
    void Shutdown() override;
    bool IsAdSupported(AdType format) const override { return IsOneAdType(format); }
    bool IsAdAvailable(AdType format) const override;
    bool LoadAd(AdType format) override;
    bool ShowAd(AdType format, const std::string& placement) override;
    void HideBanner() override;

private:
    void LoadBanner();
    void HandleAdEvent(const AdEvent& event);

    const MaxSdkSettings& _sdkSettings;
    IAdMediation& _sdkProvider;
    bool _isBannerLoaded = false;  // whether a banner was requested; it counts as available from then on
};
