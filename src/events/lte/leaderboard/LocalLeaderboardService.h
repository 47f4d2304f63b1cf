#pragma once
#include <optional>

#include "engine/base/scope.h"
#include "events/lte/leaderboard/LocalLeaderboardSettings.h"

class IPlayerDataService;
struct ActiveLTEData;

// Finds the player's place among an event's simulated opponents. Which profile of them the player has drawn stands in
// the event's record; scores are computed whenever they are needed.
class LocalLeaderboardService : public Living {
public:
    int AssignNewRandomLeaderboardProfile(const LocalLeaderboardSettings& settings);  // -1 when there is none
    void ForceAssignLeaderboardProfile(int index);
    // The first one without a record. One that is gone is drawn anew; throws when the settings have none.
    const LocalLeaderboardProfileSettings& GetAssignedLeaderboardProfile(const LocalLeaderboardSettings& settings);
    // The same without drawing; may be null.
    const LocalLeaderboardProfileSettings* FindAssignedLeaderboardProfile(
        const LocalLeaderboardSettings& settings) const;

    BracketPlayerPosition GetRealTimeBracketPlayerPosition(const LocalLeaderboardSettings& settings, float progress,
                                                           double score);
    // Also keeps it, and tells everybody.
    BracketPlayerPosition UpdateMostRecentBracketPlayerPosition(const LocalLeaderboardSettings& settings,
                                                                float progress, double score);
    const std::optional<BracketPlayerPosition>& MostRecentBracketPlayerPosition() const { return _mostRecent; }

private:
    ActiveLTEData* EventRecord() const;
    int AssignedIndex() const;

    Inject<IPlayerDataService> _playerDataService;
    std::optional<BracketPlayerPosition> _mostRecent;
};
