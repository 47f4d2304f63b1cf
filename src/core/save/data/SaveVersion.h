#pragma once
#include <map>

#include "core/time/DateTime.h"

// Describes the save itself, so that two saves can be compared. A deed is a save after the player has done something
// (SaveGameEvent::HasPlayed).
struct SaveVersion {
    uint64_t SaveCount = 0;  // the first three counts begin anew whenever the game is loaded
    uint64_t PlayfabUpdatedCount = 0;
    uint64_t suspendedCount = 0;
    uint64_t LoadedGameCount = 0;
    std::string UniqueGameId;  // the id of this run of the game
    DateTime LastSaved;
    std::string SaveGameSource;
    DateTime LastBackUpSaved;
    std::string FirstPlayerId;  // who began the game; the save of somebody else is another game
    uint64_t SaveNumber = 0;    // how often play was saved, also before a deletion; 0 in very old saves
    uint64_t Deletions = 0;     // how often the player had deleted everything before this game began
    // The SaveNumber that each of the latest runs has reached. The keys are the first letters of the runs'
    // UniqueGameIds.
    std::map<std::string, uint64_t> PlayedRuns;
    FIELDS(SaveCount, PlayfabUpdatedCount, suspendedCount, LoadedGameCount, UniqueGameId, LastSaved, SaveGameSource,
           LastBackUpSaved, FirstPlayerId, SaveNumber, Deletions, PlayedRuns)

    void CountDeed();
    bool IsPartOf(const SaveVersion& other) const;

    void IncrementGameLoaded() {
        SaveCount = PlayfabUpdatedCount = suspendedCount = 0;
        ++LoadedGameCount;
    }
};

// The choice between two saves, and its reason. KeepsOther: something may have been played only in the save that was
// not chosen, so that save is worth a copy.
ENUM(SaveConflictReasons, OfAnotherPlayer, BegunAfterADeletion, PlayedMore, SavedLast, OpenedLast, Same)
struct SaveConflictResolution {
    bool TakesTheirs;
    SaveConflictReasons Reason;
    bool KeepsOther;
};
SaveConflictResolution Choose(const SaveVersion& ours, const SaveVersion& theirs, DateTime now);
