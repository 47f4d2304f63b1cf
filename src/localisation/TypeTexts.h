#pragma once
#include "core/text/TypeLocIds.h"
#include "localisation/LocManager.h"

// Returns the name of a leaderboard bracket in the current language. For labels, use GetBracketLocID instead, so that
// they follow a change of language.
inline std::string GetBracketLocIDsText(LeaderboardBracketTypes bracket) {
    return LocManager::GetTextViaLocHashID(GetBracketLocID(bracket));
}

// Returns the text for any leaderboard placement, even those without a text of their own.
inline LocStruct PlacementText(int place) {
    if (place > 15) return {LocID("Placement_Any"), {std::to_string(place)}};
    return GetLeaderboardPlacement(place);
}
