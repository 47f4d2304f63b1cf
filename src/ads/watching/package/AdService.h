#pragma once
#include "core/util/Flags.h"
#include "engine/base/living.h"
#include "outside/ads/AdRecords.h"

FLAGS(AdType)

struct AdManagerSettings {
    std::string UserId;  // none if it is blank
    bool HasUserConsent = false;
};

// What becomes of advertisements. One that appears is opened and then started; one that goes is closed and then ended.
// After an error, of a load or a display, nothing follows.
struct AdEvents {
    Event<AdType, const AdErrorInfo&> OnAdError;
    Event<AdType, const AdInfo&> OnAdOpened, OnAdStarted, OnAdClicked, OnAdClosed, OnAdEnded, OnAdRevenuePaid;
    Event<AdType, const AdRewardInfo&, const AdInfo&> OnAdReward;
};

// A source of advertisements, for AdManager alone. A true answer says that something was asked for; events tell the
// rest.
class AdService : public Living, public AdEvents {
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
