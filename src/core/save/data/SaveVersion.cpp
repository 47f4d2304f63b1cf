#include "core/save/data/SaveVersion.h"

#include <algorithm>

static constexpr size_t MostRuns = 100;

void SaveVersion::CountDeed() {
    PlayedRuns[UniqueGameId.substr(0, 8)] = ++SaveNumber;
    if (PlayedRuns.size() > MostRuns)
        PlayedRuns.erase(std::ranges::min_element(PlayedRuns, {}, [](const auto& run) { return run.second; }));
}

// Returns whether `other` includes all progress of this save. It does if it has reached this save's SaveNumber in the
// same run of the game, because progress within a run is linear. Returns false for old saves, which list no runs.
bool SaveVersion::IsPartOf(const SaveVersion& other) const {
    return std::ranges::any_of(PlayedRuns, [&](const auto& run) {
        const auto same = other.PlayedRuns.find(run.first);
        return run.second == SaveNumber && same != other.PlayedRuns.end() && same->second >= SaveNumber;
    });
}

SaveConflictResolution Choose(const SaveVersion& ours, const SaveVersion& theirs, DateTime now) {
    using enum SaveConflictReasons;
    const bool isOther =
        !ours.FirstPlayerId.empty() && !theirs.FirstPlayerId.empty() && ours.FirstPlayerId != theirs.FirstPlayerId;
    const bool areCounted = ours.SaveNumber && theirs.SaveNumber;             // otherwise the dates are compared
    const bool areDated = std::max(ours.LastSaved, theirs.LastSaved) <= now;  // otherwise a clock was wrong
    // The first row that counts and has two different numbers decides: the save with the higher number wins.
    const struct {
        SaveConflictReasons Reason;
        bool Counts;
        uint64_t Theirs, Ours;
    } lines[] = {
        {OfAnotherPlayer, isOther, 1, 0},
        {BegunAfterADeletion, true, theirs.Deletions, ours.Deletions},
        {PlayedMore, areCounted, theirs.SaveNumber, ours.SaveNumber},
        {SavedLast, !areCounted && areDated, uint64_t(theirs.LastSaved.Ticks()), uint64_t(ours.LastSaved.Ticks())},
        {OpenedLast, true, theirs.LoadedGameCount, ours.LoadedGameCount},
        {Same, true, 0, 1},
    };
    const auto& line = *std::ranges::find_if(lines, [](auto& each) { return each.Counts && each.Theirs != each.Ours; });
    const bool takesTheirs = line.Theirs > line.Ours;
    return {takesTheirs, line.Reason, !(takesTheirs ? ours.IsPartOf(theirs) : theirs.IsPartOf(ours))};
}
