#pragma once
#include "core/text/TypeLocIds.h"
#include "localisation/LocManager.h"

// Returns the name of a bracket in the current language. A label should get the bracket's LocID instead, which follows
// a change of language.
inline std::string GetBracketLocIDsText(LeaderboardBracketTypes bracket) {
    return LocManager::GetTextViaLocHashID(GetBracketLocID(bracket));
}

// Returns the text for any place on a leaderboard, even for places that have no text of their own.
inline LocStruct PlacementText(int place) {
    if (place > 15) return {LocID("Placement_Any"), {std::to_string(place)}};
    return GetLeaderboardPlacement(place);
}
