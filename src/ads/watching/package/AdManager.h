#pragma once
#include <map>
#include <memory>

#include "ads/watching/package/AdService.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"

class DeviceClock;
struct AdsConfiguration;

// Loads and shows ads of all four formats through an AdService, and forwards its events. Tracks which formats are on
// screen, and when the cooldown of each began. Each request is for exactly one format.
class AdManager : public LivingObject, public AdEvents {
public:
    static constexpr const char* LogPackage = "Ads";
    ~AdManager() override { end(); }

    void Initialise(const AdManagerSettings& settings, const AdsConfiguration* configuration,
                    std::unique_ptr<AdService> service);
    bool Initialised() const { return bool(_adService); }
    void Shutdown();

    bool IsAdAvailable(AdType format) const;
    bool CanPlayAd(AdType format) const { return IsReadyFor("CanPlayAd") && IsAdAvailable(format); }
    bool IsAdOnCooldown(AdType format) const;  // only a hint for callers: ShowAd does not enforce the cooldown
    bool LoadAd(AdType format);                // returns true if an ad is ready or was requested
    bool ShowAd(AdType format, const std::string& placement);
    void HideBanner();
    bool IsAdPlaying(AdType anyOf) const { return (_activeAdsMask & anyOf) != AdType(); }
    bool AreAdsPlaying() const { return _activeAdsMask != AdType(); }

private:
    bool IsReadyFor(const char* operation) const;
    void Listen();
    void LoadFirstAds();
    bool SetBannerState(bool isShown, const std::string& placement);
    void SetPlaying(AdType format, bool isPlaying);
    void OnClosed(AdType format, const AdInfo& ad);
    void OnEnded(AdType format, const AdInfo& ad);
    DateTime Now() const;

    Inject<DeviceClock> _deviceClock;
    const AdsConfiguration* _adsConfiguration = nullptr;
    std::unique_ptr<AdService> _adService;
    AdType _activeAdsMask{};
    std::map<AdType, DateTime> _previousAdTimestamp;
};
