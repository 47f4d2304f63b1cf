#pragma once
#include <map>

#include "core/time/DateTime.h"

// Metadata of a save. Choose() uses it to decide between two saves.
struct SaveVersion {
    uint64_t SaveCount = 0;  // the first three counters restart whenever the game is loaded
    uint64_t PlayfabUpdatedCount = 0;
    uint64_t suspendedCount = 0;
    uint64_t LoadedGameCount = 0;
    std::string UniqueGameId;  // the id of this run of the game
    DateTime LastSaved;
    std::string SaveGameSource;
    DateTime LastBackUpSaved;
    std::string FirstPlayerId;  // the player who started the game; another player's save is a different game
    uint64_t SaveNumber = 0;    // counts saves with new progress, even across deletions; 0 in very old saves
    uint64_t Deletions = 0;     // how many times the player had deleted everything before this game began
    // The latest SaveNumber of each recent run, by the first 8 characters of the run's UniqueGameId.
    std::map<std::string, uint64_t> PlayedRuns;
    FIELDS(SaveCount, PlayfabUpdatedCount, suspendedCount, LoadedGameCount, UniqueGameId, LastSaved, SaveGameSource,
           LastBackUpSaved, FirstPlayerId, SaveNumber, Deletions, PlayedRuns)

    void CountDeed();  // counts a save with new progress; see SaveGameEvent::HasPlayed
    bool IsPartOf(const SaveVersion& other) const;

    void IncrementGameLoaded() {
        SaveCount = PlayfabUpdatedCount = suspendedCount = 0;
        ++LoadedGameCount;
    }
};

// The result of choosing between two saves. KeepsOther: the rejected save may contain progress that the chosen one
// lacks, so it is worth a copy.
ENUM(SaveConflictReasons, OfAnotherPlayer, BegunAfterADeletion, PlayedMore, SavedLast, OpenedLast, Same)
struct SaveConflictResolution {
    bool TakesTheirs;
    SaveConflictReasons Reason;
    bool KeepsOther;
};
SaveConflictResolution Choose(const SaveVersion& ours, const SaveVersion& theirs, DateTime now);
