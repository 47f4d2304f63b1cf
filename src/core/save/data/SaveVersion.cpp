#include "core/save/data/SaveVersion.h"

#include <algorithm>

static constexpr size_t MostRuns = 100;

void SaveVersion::CountDeed() {
    PlayedRuns[UniqueGameId.substr(0, 8)] = ++SaveNumber;
    if (PlayedRuns.size() > MostRuns)
        PlayedRuns.erase(std::ranges::min_element(PlayedRuns, {}, [](const auto& run) { return run.second; }));
}

// All that was played in this one was also played in the other. Of saves without runs, nobody can say.
bool SaveVersion::IsPartOf(const SaveVersion& other) const {
    return std::ranges::any_of(PlayedRuns, [&](const auto& run) {
        const auto same = other.PlayedRuns.find(run.first);
        return run.second == SaveNumber && same != other.PlayedRuns.end() && same->second >= SaveNumber;
    });
}

// The first line that tells them apart decides. A date that lies ahead is from a clock that was wrong.
SaveChoice Choose(const SaveVersion& ours, const SaveVersion& theirs, DateTime now) {
    using enum SaveReasons;
    const bool isOther =
        !ours.FirstPlayerId.empty() && !theirs.FirstPlayerId.empty() && ours.FirstPlayerId != theirs.FirstPlayerId;
    const bool isCounted = ours.SaveNumber && theirs.SaveNumber;  // else there are only dates
    const bool isDated = !isCounted && std::max(ours.LastSaved, theirs.LastSaved) <= now;
    const std::pair<SaveReasons, std::strong_ordering> lines[] = {
        {OfAnotherPlayer, isOther <=> false},
        {BegunAfterADeletion, theirs.Deletions <=> ours.Deletions},
        {PlayedMore, isCounted * theirs.SaveNumber <=> isCounted * ours.SaveNumber},
        {SavedLast, isDated * theirs.LastSaved.Ticks() <=> isDated * ours.LastSaved.Ticks()},
        {OpenedLast, theirs.LoadedGameCount <=> ours.LoadedGameCount},
        {Same, std::strong_ordering::less},
    };
    const auto& [reason, order] = *std::ranges::find_if(lines, [](const auto& line) { return line.second != 0; });
    return {order > 0, reason, !(order > 0 ? ours.IsPartOf(theirs) : theirs.IsPartOf(ours))};
}
