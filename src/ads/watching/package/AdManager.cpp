#include "ads/watching/package/AdManager.h"

#include <algorithm>

#include "ads/watching/package/AdsConfiguration.h"
#include "backend/client/PackageLog.h"
#include "core/text/DateText.h"
#include "outside/DeviceClock.h"

static std::string NameOf(AdType format) {
    return IsOneAdType(format) ? enumName(format) : std::to_string(int(format));
}

DateTime AdManager::Now() const { return DateTime(_deviceClock->UtcTicks(), DateTimeKind::Utc); }

bool AdManager::IsReadyFor(const char* operation) const {
    if (!Initialised())
        LogWarning(*this, "{} should not be called before initialisation has been performed.", operation);
    return Initialised();
}

void AdManager::Initialise(const AdManagerSettings& settings, const AdsConfiguration* configuration,
                           std::unique_ptr<AdService> service) {
    if (Initialised()) return LogWarning(*this, "Initialisation has already been performed.");
    Log(*this, "Initialising.");
    if (!service) return LogError(*this, "The given AdService cannot be null.");
    if (!configuration) {
        LogError(*this, "Cannot initialise ad service when _adsConfiguration is null.");
    } else if (!service->Initialise(settings)) {
        LogError(*this, "Failed to initialise {}.", service->Name());
    } else {
        _adsConfiguration = configuration;
        _adService = std::move(service);
        Listen();
        LoadFirstAds();
        return Log(*this, "Initialisation complete.");
    }
    LogError(*this, "Initialisation failed.");
}

void AdManager::Listen() {
    on(_adService->OnAdError, [this](AdType format, const AdErrorInfo& error) {
        LogError(*this, "{} encountered an error while playing a {} ad.", _adService->Name(), NameOf(format));
        SetPlaying(format, false);
        OnAdError(format, error);
    });
    on(_adService->OnAdOpened, [this](AdType format, const AdInfo& ad) {
        Log(*this, "{} opened.", NameOf(format));
        SetPlaying(format, true);
        OnAdOpened(format, ad);
    });
    const auto passOn = [this](Event<AdType, const AdInfo&> AdEvents::* event, const char* what) {
        on((*_adService).*event, [this, event, what](AdType format, const AdInfo& ad) {
            Log(*this, "{} {}.", NameOf(format), what);
            (this->*event)(format, ad);
        });
    };
    passOn(&AdEvents::OnAdStarted, "started");
    passOn(&AdEvents::OnAdClicked, "clicked");
    passOn(&AdEvents::OnAdRevenuePaid, "revenue paid");
    on(_adService->OnAdClosed, &AdManager::OnClosed);
    on(_adService->OnAdEnded, &AdManager::OnEnded);
    on(_adService->OnAdReward, [this](AdType format, const AdRewardInfo& reward, const AdInfo& ad) {
        Log(*this, "{} rewarded.", NameOf(format));
        OnAdReward(format, reward, ad);
    });
}

void AdManager::LoadFirstAds() {
    const auto loadsOnStart = [](const AdTypeSettings& settings) { return settings.LoadOnStart; };
    for (const AdTypeSettings* settings : _adsConfiguration->GetAllAdTypeSettings(loadsOnStart)) {
        if (_adService->IsAdSupported(settings->AdType)) {
            Log(*this, "Performing initial load of {} ad.", NameOf(settings->AdType));
            _adService->LoadAd(settings->AdType);
        } else {
            LogWarning(*this, "Defined initial load ad type {} is not supported by {}.", NameOf(settings->AdType),
                       _adService->Name());
        }
    }
}

void AdManager::Shutdown() {
    if (!IsReadyFor("Shutdown")) return;
    _adService->Shutdown();
    _adService.reset();
}

bool AdManager::IsAdAvailable(AdType format) const {
    if (!IsReadyFor("IsAdAvailable")) return false;
    if (IsOneAdType(format)) return _adService->IsAdSupported(format) && _adService->IsAdAvailable(format);
    LogError(*this, "Cannot check ad availability with a mask of Ad Type values: {}", NameOf(format));
    return false;
}

bool AdManager::LoadAd(AdType format) {
    if (!IsReadyFor("LoadAd")) return false;
    if (IsOneAdType(format))
        return _adService->IsAdSupported(format) && (_adService->IsAdAvailable(format) || _adService->LoadAd(format));
    LogError(*this, "Cannot load ad with a mask of Ad Type values: {}", NameOf(format));
    return false;
}

bool AdManager::IsAdOnCooldown(AdType format) const {
    const auto last = _previousAdTimestamp.find(format);
    if (last == _previousAdTimestamp.end()) return false;
    const AdTypeSettings* settings = _adsConfiguration->GetAdTypeSettings(format);
    const DateTime playableFrom = last->second + TimeSpan::FromSeconds(settings ? settings->Cooldown : 0);
    if (Now() >= playableFrom) return false;
    Log(*this, "{} cannot be played due to its cooldown period. playableFrom: {}", NameOf(format),
        ToExactTimeString(playableFrom));
    return true;
}

bool AdManager::ShowAd(AdType format, const std::string& placement) {
    if (!IsReadyFor("ShowAd")) return false;
    if (format == AdType::Banner) return SetBannerState(true, placement);
    if (!CanPlayAd(format)) {
        LogError(*this, "Failed to play {}.", NameOf(format));
        return false;
    }
    if (IsAdOnCooldown(format)) {
        LogWarning(*this,
                   "Playing {}, which is on a cooldown. Consider checking IsAdOnCooldown if ad cooldowns should be "
                   "respected.",
                   NameOf(format));
    }
    if (!_adService->ShowAd(format, placement)) {
        LogError(*this, "Failed to show {} ad.", NameOf(format));
        return false;
    }
    SetPlaying(format, true);
    return true;
}

void AdManager::HideBanner() {
    if (IsReadyFor("HideBanner")) SetBannerState(false, "");
}

bool AdManager::SetBannerState(bool isShown, const std::string& placement) {
    constexpr AdType banner = AdType::Banner;
    if (!_adService->IsAdSupported(banner)) {
        LogError(*this, "{} does not support {} ads.", _adService->Name(), NameOf(banner));
        return false;
    }
    if (IsAdPlaying(banner) == isShown) {
        LogWarning(*this, "Cannot set banner state to {} as it is already in that state.", isShown ? "True" : "False");
        return false;
    }
    if (!isShown) {
        _adService->HideBanner();
    } else if (!CanPlayAd(banner)) {
        return false;
    } else if (!_adService->ShowAd(banner, placement)) {
        LogError(*this, "Failed to show a [{}] ad.", NameOf(banner));
        return false;
    }
    SetPlaying(banner, isShown);
    return true;
}

void AdManager::SetPlaying(AdType format, bool isPlaying) {
    _activeAdsMask = isPlaying ? _activeAdsMask | format : _activeAdsMask & ~format;
}

void AdManager::OnClosed(AdType format, const AdInfo& ad) {
    Log(*this, "{} closed.", NameOf(format));
    SetPlaying(format, false);
    OnAdClosed(format, ad);
    const AdTypeSettings* settings = _adsConfiguration->GetAdTypeSettings(format);
    if (!settings) return;
    if (settings->ReloadOnClose && !LoadAd(format))
        LogWarning(*this, "AdManager was unable to reload a {} after the previous finished.", NameOf(format));
    for (const AdType other : AllAdTypes) {
        if (!std::ranges::count(settings->AdTypeCooldownResets, other)) continue;
        _previousAdTimestamp[other] = Now();
        Log(*this, "_previousAdTimestamp entry for {} set to {} due to {}.", NameOf(other), ToExactTimeString(Now()),
            NameOf(format));
    }
}

void AdManager::OnEnded(AdType format, const AdInfo& ad) {
    Log(*this, "{} ended.", NameOf(format));
    OnAdEnded(format, ad);
    _previousAdTimestamp[format] = Now();
    Log(*this, "_previousAdTimestamp entry for {} set to {}.", NameOf(format), ToExactTimeString(Now()));
}
