#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "outside/AdMediation.h"

class AdScreen;
class MockBannerAd;

// Stands in for the ad service, and plays the videos in content/outside/ads/. Holds at most one loaded ad per format.
class LocalAdMediation : public LivingObject, public IAdMediation {
public:
    void SetSdkKey(const std::string&) override {}
    void SetVerboseLogging(bool isVerbose) override { _isVerbose = isVerbose; }
    void SetHasUserConsent(bool hasConsent) override { _hasConsent = hasConsent; }
    void SetTestDeviceAdvertisingIdentifiers(const std::vector<std::string>&) override {}
    void SetUserId(const std::string& playerId) override { _userId = playerId; }
    void InitializeSdk() override { run(Initialize()); }
    bool Initialized() const override { return _isInitialized; }
    void ShowMediationDebugger() override;

    void LoadAd(AdType format, const std::string& unit) override;
    bool IsAdReady(AdType format, const std::string& unit) const override;
    bool ShowAd(AdType format, const std::string& unit, const std::string& placement) override;

    void CreateBanner(const std::string& unit) override;
    void SetBannerBackgroundColor(const std::string& unit, Color color) override;
    void ShowBanner(const std::string& unit) override;
    void HideBanner(const std::string& unit) override;
    void DestroyBanner(const std::string& unit) override;

    // For tests: how many of the next loads find no ad, and how many displays fail or are refused.
    int NoFills = 0, FailedDisplays = 0, Refusals = 0;
    double LoadSeconds = 0.5;
    AdScreen* Screen() const { return _screen.get(); }  // null while no full-screen ad is shown
    MockBannerAd* Banner() const { return _banner.get(); }
    const std::string& UserId() const { return _userId; }

private:
    struct Slot {
        std::string unit;
        bool isReady = false;
        double retrySeconds = 0;  // current retry delay; reset to 0 after an ad is shown
        Task<> loading;
    };
    Task<> Initialize();
    Task<> Load(AdType format, bool afterFailure);
    Task<> Show(AdType format, std::string placement);
    void Report(const AdEvent& event);

    Inject<Scope> _scope;
    Slot _slots[std::size(AllAdTypes)];
    Task<> _showing;
    Ref<AdScreen> _screen;
    Ref<MockBannerAd> _banner;
    std::string _userId;
    int _filmsShown = 0;
    bool _isInitialized = false, _isVerbose = false, _hasConsent = false;
};
