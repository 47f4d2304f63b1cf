#include "core/save/data/SaveVersion.h"

#include <algorithm>
#include <tuple>

bool SaveVersion::IsOfAnotherGameThan(const SaveVersion& other) const {
    return !FirstPlayerId.empty() && !other.FirstPlayerId.empty() && FirstPlayerId != other.FirstPlayerId;
}

// What was deleted stays so, however much it was played. Without a number there is only the date, and one that lies
// ahead is from a clock that was wrong. Then the save that was played on more counts.
bool SaveVersion::IsNewerThan(const SaveVersion& other, DateTime now) const {
    if (Deletions != other.Deletions) return Deletions > other.Deletions;
    if (SaveNumber > 0 && other.SaveNumber > 0) return SaveNumber > other.SaveNumber;
    if (LastSaved <= now && other.LastSaved <= now) return LastSaved > other.LastSaved;
    return std::tie(LoadedGameCount, SaveCount) > std::tie(other.LoadedGameCount, other.SaveCount);
}

bool SaveVersion::WasOpenedAfter(const SaveVersion& other) const {
    return Deletions == other.Deletions && SaveNumber > 0 && SaveNumber == other.SaveNumber &&
           LoadedGameCount > other.LoadedGameCount;
}

void SaveVersion::BecomeNewerThan(const SaveVersion& other, DateTime now) {
    Deletions = std::max(Deletions, other.Deletions);
    SaveNumber = std::max(SaveNumber, other.SaveNumber) + 1;
    LoadedGameCount = std::max(LoadedGameCount, other.LoadedGameCount) + 1;
    LastSaved = now;
}
