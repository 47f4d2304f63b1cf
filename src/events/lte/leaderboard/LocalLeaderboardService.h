#pragma once
#include <optional>

#include "engine/base/scope.h"
#include "events/lte/leaderboard/LocalLeaderboardSettings.h"

class ConfigService;
class ITimeService;
class LTEService;

// Finds the player's place among the simulated opponents of the present event, at intervals and when trophies arrive.
// The event's record names the set of opponents that was drawn for the player; their scores are computed when needed.
class LocalLeaderboardService : public LivingObject {
public:
    LocalLeaderboardService();
    const LocalLeaderboardSettings* Settings() const;  // may be null

    int AssignNewRandomLeaderboardProfile();  // returns -1 when there are no profiles
    void ForceAssignLeaderboardProfile(int index);
    // Returns the set of opponents that was drawn for the player, or the first set if the player has started no event.
    // May be null.
    const LocalLeaderboardProfileSettings* AssignedProfile() const;

    std::optional<BracketPlayerPosition> FindPlace() const;
    // Finds, keeps and announces the player's place. Draws a new profile if the old one is gone; throws if the
    // leaderboard has no profiles.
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
    int _overriddenRefreshSeconds = 0;  // set by a tester; 0 for the usual rate
    int64_t _lastRefreshTimeTicks = 0;
};
