#pragma once
#include "core/text/TypeLocIds.h"
#include "localisation/LocManager.h"

// In the current language. For a label take the LocID, which follows a change of language.
inline std::string GetBracketLocIDsText(LeaderboardBracketTypes bracket) {
    return LocManager::GetTextViaLocHashID(GetBracketLocID(bracket));
}
