#pragma once
#include "core/text/TypeLocIds.h"
#include "localisation/LocManager.h"

// In the current language. For a label take the LocID, which follows a change of language.
inline std::string GetBracketLocIDsText(LeaderboardBracketTypes bracket) {
    return LocManager::GetTextViaLocHashID(GetBracketLocID(bracket));
}

// Any place on a leaderboard, also one behind those that have a text of their own.
inline LocStruct PlacementText(int place) {
    if (place > 15) return {LocID("Placement_Any"), {std::to_string(place)}};
    return GetLeaderboardPlacement(place);
}
