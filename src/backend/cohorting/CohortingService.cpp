#include "backend/cohorting/CohortingService.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "ads/api/AdMessages.h"
#include "backend/api/CohortMessages.h"
#include "backend/client/ServerService.h"
#include "backend/client/ServerTime.h"
#include "backend/client/util/StringExtensions.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CohortingTrackingSaveData.h"
#include "core/util/SavePreferences.h"
#include "engine/base/error.h"
#include "events/api/LTEMessages.h"
#include "shop/api/ShopMessages.h"

CONTENT(CohortProfile, Id, ConditionsToMeet)
CONTENT(CohortSettings, CorhortingActive, AllCohortProfiles)

static constexpr const char* PREVIOUS_COHORTS_KEY = "PreviousCohorts";

static int wholeDays(TimeSpan span) { return Truncate<int>(std::floor(float(span.TotalDays()))); }

CohortingService::CohortingService() : _settings(_configService->GetGlobalConfig<CohortSettings>()) {
    // Nothing can be recorded until there is a save.
    on([this](const OnAdFinishedEvent&) {
        if (_playerDataService->GetSaveData()) AddAdWatch(Today());
    });
    on([this](const IAPPurchasedEvent& purchase) {
        if (_playerDataService->GetSaveData()) AddPurchase(Today(), purchase.Cost);
    });
    on([this](const LTERewardsClaimedEvent& claim) {
        if (_playerDataService->GetSaveData()) UpdateLTE(claim.LTEID, claim.FlagsCollected, claim.LeaderboardPlacmeent);
    });
    RestorePreviousCohorts();
}

void CohortingService::RestorePreviousCohorts() {
    const std::string names = _preferences->getText(PREVIOUS_COHORTS_KEY);
    for (const std::string_view name : SplitText(names, ",")) {
        const auto found = std::ranges::find(_settings.AllCohortProfiles, Trimmed(name), &Asset<CohortProfile>::name);
        if (found == _settings.AllCohortProfiles.end())
            logError("Unable to find a profile for {}", Trimmed(name));
        else
            CurrentCohortProfile.push_back(*found);
    }
}

CohortingTrackingSaveData& CohortingService::CohortingTrackingSaveData() const {
    return *_playerDataService->Section<struct CohortingTrackingSaveData>();
}

void CohortingService::SetCohortSaveData(const std::string& backFillJson) {
    auto& tracking = CohortingTrackingSaveData();
    try {
        if (!backFillJson.empty()) tracking.ApplyBackFillData(backFillJson);
    } catch (const Error& error) {
        logError("Error for applying backfill data {}", error.what());
    }
    _lastServerTime = ServerTimeNow();
    tracking.LastSeenDays = tracking.LastSeen ? wholeDays(_lastServerTime - *tracking.LastSeen) : 0;
    tracking.LastSeen = _lastServerTime;
}

void CohortingService::AddPurchase(DateTime day, float amount) {
    auto& tracking = CohortingTrackingSaveData();
    ++tracking.LifetimePurchaseCount;
    tracking.LifeTimeSpend += amount;
    tracking.LastPurchaseDate = day;
    const auto found = std::ranges::find(tracking.AllPurchases, day, &DateOfPurchase::PurcahseDate);
    DateOfPurchase& entry =
        found == tracking.AllPurchases.end() ? tracking.AllPurchases.emplace_back(DateOfPurchase{day}) : *found;
    ++entry.Count;
    entry.Cost += amount;
}

void CohortingService::AddAdWatch(DateTime day) {
    std::vector<AdWatched>& days = CohortingTrackingSaveData().AdsWatched;
    const auto found = std::ranges::find(days, day, &AdWatched::WatchDate);
    ++(found == days.end() ? days.emplace_back(AdWatched{day}) : *found).Count;
    publish(AdWatchedUpdatedEvent());
}

void CohortingService::UpdateLTE(const std::string& lteId, int flags, int leaderboardPosition) {
    CohortingTrackingSaveData().LTEInfo[lteId] = {flags, leaderboardPosition};
}

void CohortingService::UpdatePlayerCohort() {
    if (!ServerService::HasUser()) return;
    _lastServerTime = ServerTimeNow();
    auto& tracking = CohortingTrackingSaveData();
    const auto isOlder = [this](DateTime time, int days) { return time < _lastServerTime - TimeSpan::FromDays(days); };
    std::erase_if(tracking.AllPurchases, [&](const DateOfPurchase& day) { return isOlder(day.PurcahseDate, 60); });
    std::erase_if(tracking.AdsWatched, [&](const AdWatched& day) { return isOlder(day.WatchDate, 14); });
    if (!tracking.FirstTimeInstallDate) tracking.FirstTimeInstallDate = Today();
    if (ForceManualCohorting) return;

    CurrentCohortProfile.clear();
    CohortingProfiles->clear();
    if (_settings.CorhortingActive) FindCohorts();
}

void CohortingService::FindCohorts() {
    std::string names;
    for (const Asset<CohortProfile>& profile : _settings.AllCohortProfiles) {
        if (!profile) continue;  // the profile failed to load, which has already been logged
        for (const AllChortingChecks& group : profile->ConditionsToMeet) {
            if (!std::ranges::all_of(group.ConditionsToMeet, [this](auto& each) { return IsConditionMet(each); }))
                continue;
            CurrentCohortProfile.push_back(profile);
            CohortingProfiles->push_back(profile.name());
            names += profile.name() + ",";
        }
    }
    std::ranges::copy(*StaticCohortingProfiles, std::back_inserter(*CohortingProfiles));
    PreviousCohortProfile = CurrentCohortProfile;
    _preferences->setText(PREVIOUS_COHORTS_KEY, names);
    SavePreferences(*_preferences);
    publish(CohortingUpdatedEvent());
}

bool CohortingService::IsConditionMet(const CohortConditionalCheck& condition) const {
    if (condition.TrackingParamater == CohortingTrackedParamaterTypes::OwnsADFree)
        return _playerDataService->Section<AccountData>()->AdFreeState(*_preferences) == condition.Enabled;
    const std::optional<int> value = TrackedValue(condition);
    if (!value) return false;
    switch (condition.ConditionalType) {
        case ConditionalTypes::Equals: return *value == condition.Value;
        case ConditionalTypes::EqualToOrGreaterThan: return *value >= condition.Value;
        case ConditionalTypes::EqualToOrLessThan: return *value <= condition.Value;
        case ConditionalTypes::GreaterThan: return *value > condition.Value;
        case ConditionalTypes::LessThan: return *value < condition.Value;
    }
    return false;
}

std::optional<int> CohortingService::TrackedValue(const CohortConditionalCheck& condition) const {
    const auto& tracking = CohortingTrackingSaveData();
    const auto played = tracking.LTEInfo.find(condition.LTEID);
    const LastLTE event = played == tracking.LTEInfo.end() ? LastLTE{.LeaderboardPosition = INT_MAX} : played->second;
    switch (condition.TrackingParamater) {
        using enum CohortingTrackedParamaterTypes;
        case DaysSinceInstall: return wholeDays(_lastServerTime - tracking.FirstTimeInstallDate.value_or(Today()));
        case CurrentStage: return _campaignProgress->CurrentMainLevelIndex() + 1;
        case LifetimeSpend: return Truncate<int>(std::ceil(tracking.LifeTimeSpend));
        case DaysSinceLastPurchase:
            if (!tracking.LastPurchaseDate) return std::nullopt;
            return wholeDays(_lastServerTime - *tracking.LastPurchaseDate);
        case LifetimeAmountOfPurcahses: return tracking.LifetimePurchaseCount;
        case AverageMonthlySpend: return GetTotalAverageMonthlySpend();
        case WeeklyAdsWatched: return GetTotalAverageWeeklyAdWatches();
        case LastLTEFlagCount: return event.FlagsEarned;
        case LastLTELeaderboardPosition: return event.LeaderboardPosition;
        case LastSeenInDays: return tracking.LastSeenDays;
        case OwnsADFree: break;
    }
    throw Error("A cohort asks for {}, which is not tracked", enumName(condition.TrackingParamater));
}

int CohortingService::GetTotalAverageMonthlySpend() const {
    float cost = 0;
    int count = 0;
    for (const DateOfPurchase& day : CohortingTrackingSaveData().AllPurchases) {
        if (day.PurcahseDate <= Today() - TimeSpan::FromDays(30)) continue;
        cost += day.Cost;
        count += day.Count;
    }
    return count > 0 ? Truncate<int>(std::ceil(cost / float(count))) : 0;
}

int CohortingService::GetTotalAverageWeeklyAdWatches() const { return AdWatchesAfter(Today() - TimeSpan::FromDays(7)); }
int CohortingService::GetTotalAdWatches() const { return AdWatchesAfter(DateTime()); }

int CohortingService::AdWatchesAfter(DateTime time) const {
    int count = 0;
    for (const AdWatched& day : CohortingTrackingSaveData().AdsWatched) count += day.WatchDate > time ? day.Count : 0;
    return count;
}

void CohortingService::AddStaticCohort(const std::string& name) {
    if (std::ranges::count(*StaticCohortingProfiles, name)) return;
    StaticCohortingProfiles->push_back(name);
    CohortingProfiles->push_back(name);
}

void CohortingService::RemoveStaticCohort(const std::string& name) {
    if (std::erase(*StaticCohortingProfiles, name)) std::erase(*CohortingProfiles, name);
}
