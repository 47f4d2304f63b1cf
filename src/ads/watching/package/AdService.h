#pragma once
#include "core/util/Flags.h"
#include "engine/base/living_object.h"
#include "outside/ads/AdRecords.h"

FLAGS(AdType)

struct AdManagerSettings {
    std::string UserId;  // ignored if blank
    bool HasUserConsent = false;
};

// The events of an ad. When it appears, OnAdOpened is raised, then OnAdStarted. When it closes, OnAdClosed is raised,
// then OnAdEnded. OnAdError means that the ad could not be loaded or shown; no other event follows.
struct AdEvents {
    Event<AdType, const AdErrorInfo&> OnAdError;
    Event<AdType, const AdInfo&> OnAdOpened, OnAdStarted, OnAdClicked, OnAdClosed, OnAdEnded, OnAdRevenuePaid;
    Event<AdType, const AdRewardInfo&, const AdInfo&> OnAdReward;
};

// An ad provider, used only by AdManager. If LoadAd or ShowAd returns true, the request was sent, but it can still fail
// and raise OnAdError.
class AdService : public LivingObject, public AdEvents {
public:
    static constexpr const char* LogPackage = "Ads";

    virtual const char* Name() const = 0;  // for the log
    virtual bool Initialise(const AdManagerSettings& settings) = 0;
    virtual void Shutdown() = 0;
    virtual bool IsAdSupported(AdType format) const = 0;
    virtual bool IsAdAvailable(AdType format) const = 0;
    virtual bool LoadAd(AdType format) = 0;
    virtual bool ShowAd(AdType format, const std::string& placement) = 0;
    virtual void HideBanner() = 0;
};

inline bool IsOneAdType(AdType format) {
    for (const AdType each : AllAdTypes) {
        if (each == format) return true;
    }
    return false;
}
