#include <algorithm>

#include "backend/api/CohortMessages.h"
#include "backend/cohorting/CohortingService.h"
#include "core/config/ConfigService.h"
#include "core/save/data/CohortingTrackingSaveData.h"
#include "core/text/DateText.h"
#include "debug/console/BaseDebugOptions.h"
#include "outside/DeviceClock.h"

// Debug page for the data that determines the player's cohorts.
class CohortingDebugs : public BaseDebugOptions {
public:
    CohortingDebugs();

private:
    using Tracking = CohortingTrackingSaveData;
    Tracking& Tracked() const { return _cohortingService->CohortingTrackingSaveData(); }
    template <class T>
    void TrackedField(std::string name, T Tracking::* number) {
        field(
            std::move(name), [this, number] { return Tracked().*number; },
            [this, number](T to) { Tracked().*number = to; });
    }
    void TrackedDay(std::string name, std::optional<DateTime> Tracking::* day);

    float _addPurchaseCost = 0;
    std::string _addPurchaseDate, _addWatchDate;
    Inject<CohortingService> _cohortingService;
    Inject<DeviceClock> _deviceClock;
};
DEBUG_PAGE(CohortingDebugs, Application)

CohortingDebugs::CohortingDebugs() {
    category("Cohorting Paramaters Options");
    TrackedDay("FirstTimeInstallDate", &Tracking::FirstTimeInstallDate);
    value("AverageMonthlySpend", [this] { return _cohortingService->GetTotalAverageMonthlySpend(); });
    value("AverageWeeklyAdsWatched", [this] { return _cohortingService->GetTotalAverageWeeklyAdWatches(); });
    value("TotalAdsWatched", [this] { return _cohortingService->GetTotalAdWatches(); });
    TrackedField("LastSeenDays", &Tracking::LastSeenDays);
    TrackedField("LifeTimeSpend", &Tracking::LifeTimeSpend);
    TrackedDay("LastPurchaseDate", &Tracking::LastPurchaseDate);
    TrackedField("LifetimePurchaseCount", &Tracking::LifetimePurchaseCount);
    field("AddPurchaseCost", _addPurchaseCost).range(-1e6, 1e6);
    field("AddPurchaseDate", _addPurchaseDate);
    button("AddPurchase", [this] {
        if (DateTime day; TryConvertFullDateTime(_addPurchaseDate, day))
            _cohortingService->AddPurchase(day, _addPurchaseCost);
    });
    button("ClearAllPurchases", [this] { Tracked().AllPurchases.clear(); });
    field("AddWatchDate", _addWatchDate);
    button("AddAdWatch", [this] {
        DateTime day;
        if (!TryConvertFullDateTime(_addWatchDate, day)) day = DateTime(_deviceClock->UtcTicks(), DateTimeKind::Utc);
        _cohortingService->AddAdWatch(day);
    });
    button("ClearAllAdWatches", [this] { Tracked().AdsWatched.clear(); });
}

void CohortingDebugs::TrackedDay(std::string name, std::optional<DateTime> Tracking::* day) {
    field(
        std::move(name),
        [this, day] {
            const std::optional<DateTime>& time = Tracked().*day;
            return time ? ToExactTimeString(*time - time->TimeOfDay()) : "Null";
        },
        [this, day](const std::string& text) {
            if (DateTime time; TryConvertFullDateTime(text, time)) Tracked().*day = time;
        });
}

// Debug page that assigns the player to cohorts manually.
class CohortingProfilesDebugs : public BaseDebugOptions {
public:
    CohortingProfilesDebugs();

private:
    bool IsIncluded(size_t index) const {
        return std::ranges::count(_cohortingService->CurrentCohortProfile, _profiles[index]) > 0;
    }
    void SetProfileInclusionState(size_t index, bool isIncluded);

    Inject<CohortingService> _cohortingService;
    std::vector<Asset<CohortProfile>> _profiles =
        Inject<ConfigService>()->GetGlobalConfig<CohortSettings>().AllCohortProfiles;
};
DEBUG_PAGE(CohortingProfilesDebugs, Application)

CohortingProfilesDebugs::CohortingProfilesDebugs() {
    category("Cohorting Profiles Options");
    field("ForceOverrideCohorting", _cohortingService->ForceManualCohorting);
    for (size_t i = 0; i < _profiles.size(); ++i)
        field(
            std::string(_profiles[i]->name()), [this, i] { return IsIncluded(i); },
            [this, i](bool is) { SetProfileInclusionState(i, is); });
}

void CohortingProfilesDebugs::SetProfileInclusionState(size_t index, bool isIncluded) {
    const std::string name(_profiles[index]->name());
    std::vector<std::string>& names = CohortingService::CohortingProfiles;
    _cohortingService->ForceManualCohorting = true;
    if (isIncluded) {
        if (!std::ranges::count(names, name)) names.push_back(name);
        if (!IsIncluded(index)) _cohortingService->CurrentCohortProfile.push_back(_profiles[index]);
    } else {
        std::erase(names, name);
        std::erase(_cohortingService->CurrentCohortProfile, _profiles[index]);
    }
    publish(CohortingUpdatedEvent());
}
