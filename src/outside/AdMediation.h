#pragma once
#include <optional>
#include <vector>

#include "engine/base/callback.h"
#include "engine/math/math.h"
#include "outside/ads/AdRecords.h"

// Reports what has happened to an advertisement. A banner is "displayed" when it expands, and "hidden" when it
// collapses.
struct AdEvent {
    enum class Kinds { LoadFailed, DisplayFailed, Displayed, Clicked, Hidden, ReceivedReward, RevenuePaid };
    Kinds Kind;
    std::optional<AdType> Format;  // none for a medium rectangle, which the game does not use
    AdInfo Ad;
    AdErrorInfo Error;    // set for LoadFailed and DisplayFailed
    AdRewardInfo Reward;  // set for ReceivedReward
};

// Finds an advertisement among several networks, and shows it. A unit is the service's id for a place in the game that
// shows advertisements of one format. The events are raised on the game's thread, and never during a call. If an
// advertisement cannot be loaded or displayed, the service loads another one by itself.
class IAdMediation {
public:
    Event<> OnSdkInitializedEvent;
    Event<const AdEvent&> OnAdEvent;

    virtual void SetSdkKey(const std::string& key) = 0;
    virtual void SetVerboseLogging(bool isVerbose) = 0;
    virtual void SetHasUserConsent(bool hasConsent) = 0;
    virtual void SetTestDeviceAdvertisingIdentifiers(const std::vector<std::string>& devices) = 0;
    virtual void SetUserId(const std::string& playerId) = 0;
    virtual void InitializeSdk() = 0;
    virtual bool Initialized() const = 0;
    virtual void ShowMediationDebugger() = 0;

    virtual void LoadAd(AdType format, const std::string& unit) = 0;
    virtual bool IsAdReady(AdType format, const std::string& unit) const = 0;
    // Returns false if the service refuses to show an advertisement.
    virtual bool ShowAd(AdType format, const std::string& unit, const std::string& placement) = 0;

    virtual void CreateBanner(const std::string& unit) = 0;  // places the banner at the bottom, in the middle
    virtual void SetBannerBackgroundColor(const std::string& unit, Color color) = 0;
    virtual void ShowBanner(const std::string& unit) = 0;
    virtual void HideBanner(const std::string& unit) = 0;
    virtual void DestroyBanner(const std::string& unit) = 0;

protected:
    ~IAdMediation() = default;
};
