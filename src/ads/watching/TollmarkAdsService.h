#pragma once
#include "ads/api/IAdsService.h"
#include "ads/watching/AdReports.h"
#include "ads/watching/package/AdManager.h"
#include "core/save/data/Record.h"

class ConfigService;
class IAdMediation;
class IApplicationService;
class ITimeService;
class ITrackingIds;
class Preferences;
class SDKLauncher;
struct AccountData;

// Plays rewarded video ads, one at a time, and stores whether the player has removed ads.
class TollmarkAdsService : public LivingObject, public IAdsService {
public:
    TollmarkAdsService();
    Task<> InitAds();  // call this once; no video is available before that
    void ShowMediationDebugger();

    bool HasAdLoaded() const override;
    Task<AdResult> PlayAd(std::string placement) override;
    bool CheckHasRemovedAds() const override;
    Task<bool> HasRemovedAds() override;
    void SetRemovedAds(bool areRemoved) override;

private:
    Task<> StartManager();
    bool CanPlayAd() const;
    Task<AdResult> Show(std::string placement);
    Task<> Rest();
    void Decide(AdType type, AdResult result);

    Inject<ConfigService> _configService;
    Inject<IApplicationService> _applicationService;
    Inject<ITimeService> _timeService;
    Inject<IAdMediation> _adMediation;
    Inject<ITrackingIds> _trackingIds;
    Inject<SDKLauncher> _sdkLauncher;
    Inject<Preferences> _preferences;
    AdManager _adManager;
    AdReports _reports;
    Saved<AccountData> _playerAccountData;
    Task<AdResult> _showing;
    std::optional<AdResult> _result;  // result of the latest video; empty until Decide() sets it
    Task<> _resting;                  // the short pause after each video
};
