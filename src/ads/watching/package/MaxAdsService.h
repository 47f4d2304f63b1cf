#pragma once
#include "ads/watching/package/AdService.h"

class IAdMediation;
struct AdCallback;
struct MaxSdkSettings;

// Gets advertisements of all four formats from the mediation service, and turns its callbacks into events.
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
    void OnCallback(const AdCallback& news);

    const MaxSdkSettings& _sdkSettings;
    IAdMediation& _sdkProvider;
    bool _isBannerLoaded = false;  // whether a banner was requested; it counts as available from then on
};
