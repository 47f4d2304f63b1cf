#pragma once
#include <optional>

#include "engine/base/scope.h"
#include "events/lte/leaderboard/LocalLeaderboardSettings.h"

class ConfigService;
class ITimeService;
class LTEService;

// Ranks the player among the simulated opponents of the current event, and updates the rank regularly. The event's save
// record contains the index of the player's set of opponents. Their scores are calculated on demand.
class LocalLeaderboardService : public LivingObject {
public:
    LocalLeaderboardService();
    const LocalLeaderboardSettings* Settings() const;  // may be null

    int AssignNewRandomLeaderboardProfile();  // returns -1 if there are no profiles
    void ForceAssignLeaderboardProfile(int index);
    // Returns the player's set of opponents, or the first set if the player has not started an event. May be null.
    const LocalLeaderboardProfileSettings* AssignedProfile() const;

    std::optional<BracketPlayerPosition> FindPlace() const;
    // Recalculates, stores and announces the player's rank. Picks a new profile if the old one no longer exists; throws
    // if the leaderboard has no profiles.
    std::optional<BracketPlayerPosition> Refresh();
    const std::optional<BracketPlayerPosition>& MostRecentBracketPlayerPosition() const { return _mostRecent; }

    int RefreshRateInSeconds() const;
    void OverrideRefreshRate(int seconds) { _overriddenRefreshSeconds = seconds; }

private:
    void CheckRefreshTimer();

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<LTEService> _lteService;
    std::optional<BracketPlayerPosition> _mostRecent;
    int _overriddenRefreshSeconds = 0;  // set in the debug menu; 0 for the normal rate
    int64_t _lastRefreshTimeTicks = 0;
};
