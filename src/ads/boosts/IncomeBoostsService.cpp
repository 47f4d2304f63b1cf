#include "ads/boosts/IncomeBoostsService.h"

#include <algorithm>
#include <climits>

#include "ads/api/AdMessages.h"
#include "ads/api/IAdsService.h"
#include "ads/boosts/IncomeBoostSettings.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/text/DateText.h"
#include "core/text/DurationText.h"
#include "core/text/LetterCase.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "rewards/api/RewardScreenMessages.h"

CONTENT(IncomeBoostSettings, IncomeBoostType, MinutesPerBoost, MaxMinutes, LeastMinutesOfAVideo, IncomeMultiplier,
        IconAddress)

static constexpr IncomeBoostTypes VideoBoost = IncomeBoostTypes::WatchAd_FactoryIncomeBoost;
static constexpr IncomeBoostTypes KnownBoosts[] = {VideoBoost, IncomeBoostTypes::None};
static constexpr int PermanentMinutes = 360'000;
static constexpr double PermanentMultiplier = 2;
static constexpr std::string_view RemoveAdsPurchase = "remove_ads_1";

static int64_t TicksOfMinutes(int minutes) { return int64_t(minutes) * 60 * TicksPerSecond; }

static std::string DateOf(int64_t ticks) { return ToExactTimeString(DateTime(ticks, DateTimeKind::Utc)); }

IncomeBoostsService::IncomeBoostsService()
    : _settings(Inject<ConfigService>()->GetDynamicConfigOrEmpty<IncomeBoostSettings>()) {
    on([this](const GetSaveDataEvent& sections) {
        _campaignData = sections.GetSaveData<CampaignData>();
        run(OnUserLoggedIn());
    });
    on([this](const UIMultiRewardChestFinishedEvent& finished) {
        if (EqualsIgnoringCase(finished.MultiRewardData.IAPId, RemoveAdsPurchase)) AddPermanentBoost();
    });
    on([this](const AdsRemovedUpdatedEvent&) {
        if (!_campaignData) return;
        LimitToVideos();
        Resolve(_settings.IncomeBoostType);  // tells the buildings at once if the boost has begun or ended
    });
    _timeService->AddBatchTick(callback(&IncomeBoostsService::CheckActiveBoosts));
}

Task<> IncomeBoostsService::OnUserLoggedIn() {
    co_await _adsService->HasRemovedAds();
    std::erase_if(_campaignData->IncomeBoosts,
                  [](const auto& boost) { return !std::ranges::count(KnownBoosts, boost->BoostType); });
    LimitToVideos();
    _activeBoosts.clear();
    for (const IncomeBoostTypes type : KnownBoosts) {
        if (TryGetBoost(type) && !IsBoostActive(type)) _activeBoosts.push_back(type);  // so Resolve announces its end
        Resolve(type);
    }
    FireEffectsIfBoostActive();
}

void IncomeBoostsService::CheckActiveBoosts() {
    for (const IncomeBoostTypes type : KnownBoosts) {
        if (IsListed(type)) Resolve(type);
    }
    if (!_campaignData || _campaignData->IncomeBoosts.empty() || _adsService->CheckHasRemovedAds()) return;
    const int64_t paidUntil = _scope->get<IIncomeGeneratorInfoProvider>().PaidUntil();
    std::erase_if(_campaignData->IncomeBoosts, [=](const auto& boost) { return boost->Time.End() <= paidUntil; });
}

bool IncomeBoostsService::IsListed(IncomeBoostTypes type) const { return std::ranges::count(_activeBoosts, type); }

Saved<IncomeBoost> IncomeBoostsService::TryGetBoost(IncomeBoostTypes type) const {
    if (!_campaignData) return {};
    const auto& boosts = _campaignData->IncomeBoosts;
    const auto found = std::ranges::find(boosts, type, [](const auto& boost) { return boost->BoostType; });
    if (found == boosts.end()) return {};
    return *found;
}

double IncomeBoostsService::GetIncomeBoostMultiplier(IncomeBoostTypes type) const {
    const IncomeBoost boost = GetLatestBoost(type);
    return _timeService->NowTicks() < boost.Time.End() ? boost.IncomeMultiplier : 1;
}

IncomeBoost IncomeBoostsService::GetLatestBoost(IncomeBoostTypes type) const {
    if (_adsService->CheckHasRemovedAds()) return {type, _settings.IncomeMultiplier, {0, INT64_MAX}};
    const Saved<IncomeBoost> boost = TryGetBoost(type);
    return boost ? *boost : IncomeBoost{.BoostType = type};
}

bool IncomeBoostsService::IsBoostActive(IncomeBoostTypes type) const {
    if (_adsService->CheckHasRemovedAds()) return true;
    const Saved<IncomeBoost> boost = TryGetBoost(type);
    return boost && _timeService->NowTicks() < boost->Time.End();
}

// Caps the boosts' remaining time at the maximum that videos can give. This is needed when ads are restored, because
// the boost was permanent without ads.
void IncomeBoostsService::LimitToVideos() const {
    if (_adsService->CheckHasRemovedAds()) return;
    const int64_t latestEnd = _timeService->NowTicks() + TicksOfMinutes(_settings.MaxMinutes);
    for (const auto& boost : _campaignData->IncomeBoosts)
        boost->Time.Duration = std::min(boost->Time.Duration, latestEnd - boost->Time.Start);
}

// Updates _activeBoosts before publishing a message, so that a re-entrant call does not announce the same change again.
void IncomeBoostsService::Resolve(IncomeBoostTypes type) {
    const bool isAdFree = _adsService->CheckHasRemovedAds(), wasListed = IsListed(type);
    const Saved<IncomeBoost> boost = TryGetBoost(type);
    if (boost && IsBoostActive(type)) {
        if (wasListed) return;
        _activeBoosts.push_back(type);
        AnnounceActivated("ResolveBoostActivity", boost);
    } else if (wasListed) {
        std::erase(_activeBoosts, type);
        AnnounceDeactivated(type, boost);
    } else if (isAdFree && _campaignData) {
        AddPermanentBoost();
    }
}

Saved<IncomeBoost> IncomeBoostsService::AddBoost(IncomeBoostTypes type, double multiplier, int minutes, int maxMinutes,
                                                 bool fireBoostActivatedEvent) {
    if (!IsListed(type)) _activeBoosts.push_back(type);
    const int64_t now = _timeService->NowTicks();
    Saved<IncomeBoost> boost = TryGetBoost(type);
    if (!boost) boost = _campaignData->IncomeBoosts.emplace_back(IncomeBoost{.BoostType = type, .Time = {now, 0}});
    boost->IncomeMultiplier = multiplier;
    TimeRange& time = boost->Time;
    if (time.End() < now) time = {now, 0};
    time.Duration = std::min(time.End() + TicksOfMinutes(minutes), now + TicksOfMinutes(maxMinutes)) - time.Start;
    if (fireBoostActivatedEvent) {
        AnnounceActivated("AddBoost", boost);
        publish(BoosterShowLongEffectsEvent());
    }
    return boost;
}

Saved<IncomeBoost> IncomeBoostsService::AddBoost() {
    return AddBoost(_settings.IncomeBoostType, _settings.IncomeMultiplier, _settings.MinutesPerBoost,
                    _settings.MaxMinutes, true);
}

void IncomeBoostsService::AddPermanentBoost() {
    AddBoost(VideoBoost, PermanentMultiplier, PermanentMinutes, INT_MAX, true);
}

void IncomeBoostsService::AnnounceActivated(const char* finder, const Saved<IncomeBoost>& boost) const {
    logInfo("{} activated boost [{}] RemainingTime={}", finder, enumName(boost->BoostType),
            ToTimeString(TimeSpan{boost->Time.End() - _timeService->NowTicks()}, 2));
    publish(IncomeBoostActivatedEvent{boost->BoostType, boost});
}

void IncomeBoostsService::AnnounceDeactivated(IncomeBoostTypes type, const Saved<IncomeBoost>& boost) const {
    std::string line = format("ResolveBoostActivity deactivated boost [{}]", enumName(type));
    if (boost) {
        line += format("\nDuration={}\nStart={}\nNow={}\nEnd={}", ToTimeString(TimeSpan{boost->Time.Duration}, 2),
                       DateOf(boost->Time.Start), DateOf(_timeService->NowTicks()), DateOf(boost->Time.End()));
    }
    logInfo("{}", line);
    publish(IncomeBoostDeactivatedEvent{type, boost});
}

void IncomeBoostsService::FireEffectsIfBoostActive() const {
    if (IsListed(VideoBoost)) publish(BoosterShowLongEffectsEvent());
}

bool IncomeBoostsService::IsBoostActive() const { return IsBoostActive(_settings.IncomeBoostType); }

int64_t IncomeBoostsService::GetWaitSeconds() const {
    if (_adsService->CheckHasRemovedAds()) return int64_t(_settings.MaxMinutes) * 60;
    if (!IsBoostActive()) return 0;
    return (TryGetBoost(_settings.IncomeBoostType)->Time.End() - _timeService->NowTicks()) / TicksPerSecond;
}

float IncomeBoostsService::TimeRemainingNormalised() const {
    return float(double(GetWaitSeconds()) / 60) / float(_settings.MaxMinutes);
}

// Boosts end with their event, so this limit shrinks as the end of the event approaches.
int IncomeBoostsService::DisabledTimeRangeMinutes() const {
    const DateTime now = _timeService->Now();
    const TimeSpan longest =
        _campaignProgress->LastMomentUntil(now + TimeSpan::FromMinutes(_settings.MaxMinutes)) - now;
    return int(longest.TotalMinutes()) - _settings.LeastMinutesOfAVideo;
}

bool IncomeBoostsService::IsFull() const {
    return GetWaitSeconds() >= int64_t(_settings.MaxMinutes - _settings.LeastMinutesOfAVideo) * 60;
}

BoostStatesTypes IncomeBoostsService::CurrentBoostState() const {
    if (!IsBoostActive()) return BoostStatesTypes::Inactive;
    return CanWatchAd() ? BoostStatesTypes::Active : BoostStatesTypes::MaxedOut;
}
