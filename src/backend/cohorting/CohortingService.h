#pragma once
#include "backend/cohorting/CohortProfile.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"

class CampaignProgress;
class ConfigService;
class IPlayerDataService;
class Preferences;
struct CohortingTrackingSaveData;

// Keeps count of what the player pays, watches and reaches, and finds their cohorts from it at the start of each level,
// if the backend can be reached. Until then, the cohorts of the last run are valid.
class CohortingService : public LivingObject {
public:
    CohortingService();

    void SetCohortSaveData(const std::string& backFillJson);  // call this when the save has been chosen
    void UpdatePlayerCohort();

    // Lists a profile twice if the player meets two of its groups of conditions.
    std::vector<Asset<CohortProfile>> CurrentCohortProfile;
    std::vector<Asset<CohortProfile>> PreviousCohortProfile;
    bool ForceManualCohorting = false;  // testers set the lists themselves

    // For analytics: the names of the player's profiles, and the names that other features have added.
    static inline PerGame<std::vector<std::string>> CohortingProfiles, StaticCohortingProfiles;
    static void AddStaticCohort(const std::string& name);
    static void RemoveStaticCohort(const std::string& name);

    // These functions record what is tracked of the player, and evaluate it. Months and weeks count back from the
    // server's date at the last update.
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
