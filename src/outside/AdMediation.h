#pragma once
#include <optional>
#include <vector>

#include "engine/base/callback.h"
#include "engine/math/math.h"
#include "outside/ads/AdRecords.h"

// An ad event. For banners, Displayed means expanded, and Hidden means collapsed.
struct AdEvent {
    enum class Kinds { LoadFailed, DisplayFailed, Displayed, Clicked, Hidden, ReceivedReward, RevenuePaid };
    Kinds Kind;
    std::optional<AdType> Format;  // empty for MREC ads (medium rectangles), which the game does not use
    AdInfo Ad;
    AdErrorInfo Error;    // set for LoadFailed and DisplayFailed
    AdRewardInfo Reward;  // set for ReceivedReward
};

// Ad mediation: loads and shows ads from several ad networks. `unit` is an ad unit ID, which identifies an ad slot of
// one format. Events are raised asynchronously, on the main thread. After a failed load or display, the service
// automatically loads another ad.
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
    // Returns false if the service refuses to show an ad.
    virtual bool ShowAd(AdType format, const std::string& unit, const std::string& placement) = 0;

    virtual void CreateBanner(const std::string& unit) = 0;  // places the banner at the bottom centre
    virtual void SetBannerBackgroundColor(const std::string& unit, Color color) = 0;
    virtual void ShowBanner(const std::string& unit) = 0;
    virtual void HideBanner(const std::string& unit) = 0;
    virtual void DestroyBanner(const std::string& unit) = 0;

protected:
    ~IAdMediation() = default;
};
