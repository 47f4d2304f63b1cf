#pragma once
#include "core/util/Flags.h"
#include "engine/base/living_object.h"
#include "outside/ads/AdRecords.h"

FLAGS(AdType)

struct AdManagerSettings {
    std::string UserId;  // not passed on if it is blank
    bool HasUserConsent = false;
};

// The events of an advertisement. When it appears, OnAdOpened comes and then OnAdStarted; when it goes, OnAdClosed and
// then OnAdEnded. After OnAdError, which tells of a failed load or display, no other event follows.
struct AdEvents {
    Event<AdType, const AdErrorInfo&> OnAdError;
    Event<AdType, const AdInfo&> OnAdOpened, OnAdStarted, OnAdClicked, OnAdClosed, OnAdEnded, OnAdRevenuePaid;
    Event<AdType, const AdRewardInfo&, const AdInfo&> OnAdReward;
};

// A source of advertisements, which only AdManager uses. If LoadAd or ShowAd returns true, the request was made, but
// may still fail; OnAdError tells of that.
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
