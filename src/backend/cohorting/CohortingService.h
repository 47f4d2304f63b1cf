#pragma once
#include "backend/cohorting/CohortProfile.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"

class CampaignProgress;
class ConfigService;
class IPlayerDataService;
class Preferences;
struct CohortingTrackingSaveData;

// Tracks the player's purchases, watched ads and event results, and assigns the player to cohorts. The cohorts are
// re-evaluated at the start of each level, if the player is logged in to the backend. Until the first evaluation, the
// cohorts of the previous run apply.
class CohortingService : public LivingObject {
public:
    CohortingService();

    void SetCohortSaveData(const std::string& backFillJson);  // call this after the save has been chosen
    void UpdatePlayerCohort();

    // The player's cohorts. A profile is listed once for each of its groups of conditions that the player meets.
    std::vector<Asset<CohortProfile>> CurrentCohortProfile;
    std::vector<Asset<CohortProfile>> PreviousCohortProfile;
    bool ForceManualCohorting = false;  // whether a tester has chosen the cohorts manually

    // Cohort names for analytics: those that currently apply, and those that other features have added.
    static inline PerGame<std::vector<std::string>> CohortingProfiles, StaticCohortingProfiles;
    static void AddStaticCohort(const std::string& name);
    static void RemoveStaticCohort(const std::string& name);

    // These functions record and evaluate the tracked values. Months and weeks are counted back from the server date of
    // the last update.

    struct CohortingTrackingSaveData& CohortingTrackingSaveData() const;
    void AddPurchase(DateTime day, float amount);
    void AddAdWatch(DateTime day);
    void UpdateLTE(const std::string& lteId, int flags, int leaderboardPosition);
    bool IsConditionMet(const CohortConditionalCheck& condition) const;
    int GetTotalAverageMonthlySpend() const;  // the average price of a purchase in the last 30 days
    int GetTotalAverageWeeklyAdWatches() const;
    int GetTotalAdWatches() const;

private:
    void RestorePreviousCohorts();
    void FindCohorts();
    std::optional<int> TrackedValue(const CohortConditionalCheck& condition) const;
    int AdWatchesAfter(DateTime time) const;
    DateTime Today() const { return _lastServerTime - _lastServerTime.TimeOfDay(); }

    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<Preferences> _preferences;
    const CohortSettings& _settings;
    DateTime _lastServerTime;
};
