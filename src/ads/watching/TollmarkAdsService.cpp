#include "ads/watching/TollmarkAdsService.h"

#include <utility>

#include "ads/api/AdMessages.h"
#include "ads/api/AdsSettings.h"
#include "ads/watching/package/AdsConfiguration.h"
#include "ads/watching/package/MaxAdsService.h"
#include "analytics/api/AnalyticsInitialized.h"
#include "analytics/api/SDKLauncher.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "backend/client/ServerTime.h"
#include "core/application/ApplicationService.h"
#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "outside/AdMediation.h"
#include "outside/TrackingIds.h"

static constexpr double SecondsBetweenAds = 1;

TollmarkAdsService::TollmarkAdsService() {
    on([this](const GetSaveDataEvent& sections) { _playerAccountData = sections.GetSaveData<AccountData>(); });
    on([](const SaveDataLoadedEvent&) { publish(AdsRemovedUpdatedEvent()); });
    on([this](const SetRemoveAdsStateEvent& message) { SetRemovedAds(message.removeAdsState); });

    on(_adManager.OnAdReward,
       [this](AdType type, const AdRewardInfo& reward, const AdInfo& ad) { Decide(type, {true, reward, ad}); });
    on(_adManager.OnAdClosed, [this](AdType type, const AdInfo& ad) { Decide(type, {.infoProvider = ad}); });
    on(_adManager.OnAdError, [this](AdType type, const AdErrorInfo&) {
        Decide(type, {.rewarded = true});  // an error is not the player's fault, so the reward is given
    });
    _reports.ListenTo(_adManager);
}

Task<> TollmarkAdsService::InitAds() {
    if (!AnalyticsInitialized::Initialized) co_await until([] { return *AnalyticsInitialized::Initialized; });
    co_await _sdkLauncher->InitialiseSDK("AppLovin", "n/a", StartManager());
    co_await HasRemovedAds();
    _timeService->AddBatchTick(callback([this] { _reports.MeasureLoadTime(CanPlayAd()); }));
}

// Always passes `HasUserConsent = true`. The player's answer to the ad consent form (see IConsentPlatform) is not used
// here.
Task<> TollmarkAdsService::StartManager() {
    co_await nextFrame();  // so that the launcher reports the start first
    const AdsConfiguration& configuration = *_configService->GetGlobalConfig<AdsSettings>().AdsConfiguration;
    _adManager.Initialise({.UserId = _trackingIds->AnalyticsUserId(), .HasUserConsent = true}, &configuration,
                          std::make_unique<MaxAdsService>(configuration.MaxSdkSettings, *_adMediation));
}

void TollmarkAdsService::ShowMediationDebugger() { _adMediation->ShowMediationDebugger(); }

bool TollmarkAdsService::CanPlayAd() const {
    return _adManager.Initialised() && _adManager.CanPlayAd(AdType::RewardedVideo);
}

bool TollmarkAdsService::HasAdLoaded() const { return CanPlayAd() && !_resting.running(); }

// The service owns the task that shows the video, so that the task finishes and restores the sound even if the caller
// is gone.
Task<AdResult> TollmarkAdsService::PlayAd(std::string placement) {
    const bool isAdFree = co_await HasRemovedAds();
    if (_showing.running()) co_return AdResult();
    if (isAdFree || !HasAdLoaded()) co_return AdResult{.rewarded = isAdFree};
    _showing = Show(placement);
    co_return co_await _showing;
}

Task<AdResult> TollmarkAdsService::Show(std::string placement) {
    // During a mini-game, application changes are already blocked, and stay blocked after the video.
    const bool wasBlocked = std::exchange(*ApplicationService::BlockApplicationChanges, true);
    _reports.NoteTap();
    _result.reset();
    publish(OnAdStartedEvent{placement});
    if (!_adManager.ShowAd(AdType::RewardedVideo, placement)) Decide(AdType::RewardedVideo, {});
    co_await until([this] { return _result.has_value(); });
    co_await nextFrame();
    if (!wasBlocked) ApplicationService::BlockApplicationChanges = false;
    _applicationService->OnApplicationCatchUp();
    if (_result->rewarded) publish(OnAdFinishedEvent{placement});
    _resting = Rest();
    co_return *_result;
}

Task<> TollmarkAdsService::Rest() { co_await realSeconds(SecondsBetweenAds); }

void TollmarkAdsService::Decide(AdType type, AdResult result) {
    if (type == AdType::RewardedVideo && !_result) _result = std::move(result);
}

bool TollmarkAdsService::CheckHasRemovedAds() const {
    return _playerAccountData && _playerAccountData->AdFreeState(*_preferences);
}

Task<bool> TollmarkAdsService::HasRemovedAds() {
    if (!_playerAccountData) co_await until([this] { return bool(_playerAccountData); });
    co_return CheckHasRemovedAds();
}

void TollmarkAdsService::SetRemovedAds(bool areRemoved) {
    _playerAccountData->HasRemovedAds = areRemoved;
    // If a subscription has ended, this is the end date of its payouts. SubscriptionService::RecordEnd may replace it
    // with the exact date.
    if (!areRemoved) _playerAccountData->IAPData->LastSubscribedPoint = ServerTimeNow() - TimeSpan::FromSeconds(1);
    logInfo("Current Remove Ads State = {}", areRemoved);
    publish(SaveGameEvent{.ForceSave = true, .Source = "SetRemovedAds"});
    publish(AdsRemovedUpdatedEvent());
}
