#pragma once
#include "backend/cohorting/CohortProfile.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"

class ConfigService;
class IPlayerDataService;
class PlayerLevels;
class Preferences;
struct CohortingTrackingSaveData;

// Keeps count of what the player pays, watches and reaches, and finds their cohorts from it at the start of each level.
// Until the first one, those of the last run hold.
class CohortingService : public Living {
public:
    CohortingService();

    void SetCohortSaveData(const std::string& backFillJson);  // once the save has been chosen
    void UpdatePlayerCohort();

    std::vector<Asset<CohortProfile>> CurrentCohortProfile;  // once for each of its groups that is met
    std::vector<Asset<CohortProfile>> PreviousCohortProfile;
    bool ForceManualCohorting = false;  // testers set the lists themselves

    // For analytics: the names of the profiles, and then those that other features have switched on.
    static inline PerGame<std::vector<std::string>> CohortingProfiles, StaticCohortingProfiles;
    static void AddStaticCohort(const std::string& name);
    static void RemoveStaticCohort(const std::string& name);

    // Days, and the windows of the totals, go by the server's time at the last update.
    struct CohortingTrackingSaveData& CohortingTrackingSaveData() const;
    void AddPurchase(DateTime day, float amount);
    void AddAdWatch(DateTime day);
    void UpdateLTE(const std::string& lteId, int flags, int leaderboardPosition);
    bool IsConditionMet(const CohortConditionalCheck& condition) const;
    int GetTotalAverageMonthlySpend() const;  // of one purchase, over the last 30 days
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
    Inject<PlayerLevels> _playerLevels;
    Inject<Preferences> _preferences;
    const CohortSettings& _settings;
    DateTime _lastServerTime;
};
