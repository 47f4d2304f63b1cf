#pragma once
#include <optional>

#include "engine/base/scope.h"
#include "events/lte/leaderboard/LocalLeaderboardSettings.h"

class ConfigService;
class ITimeService;
class LTEService;

// Finds the player's place among the simulated opponents of the present event: now and then, and when trophies come.
// Which profile of opponents the player has drawn stands in the event's record; scores are computed when needed.
class LocalLeaderboardService : public Living {
public:
    LocalLeaderboardService();
    const LocalLeaderboardSettings* Settings() const;  // may be null

    int AssignNewRandomLeaderboardProfile();  // -1 when there is none
    void ForceAssignLeaderboardProfile(int index);
    const LocalLeaderboardProfileSettings* AssignedProfile() const;  // may be null; the first one without a record

    std::optional<BracketPlayerPosition> FindPlace() const;
    // Also keeps it, and tells everybody. Opponents that are gone are drawn anew; throws when the settings have none.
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
    int _overriddenRefreshSeconds = 0;  // by a tester
    int64_t _lastRefreshTimeTicks = 0;
};
