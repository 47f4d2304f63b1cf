#pragma once
#include <map>

#include "core/time/DateTime.h"

// The bookkeeping of the save itself: what it goes on from, which tells two copies apart.
struct SaveVersion {
    uint64_t SaveCount = 0;  // this and the next two since the game was loaded
    uint64_t PlayfabUpdatedCount = 0;
    uint64_t suspendedCount = 0;
    uint64_t LoadedGameCount = 0;
    std::string UniqueGameId;  // of this run of the game
    DateTime LastSaved;
    std::string SaveGameSource;
    DateTime LastBackUpSaved;
    std::string FirstPlayerId;                   // who began it: tells another game from an older state of this one
    uint64_t SaveNumber = 0;                     // of all deeds in its past, also the deleted ones; 0 in very old saves
    uint64_t Deletions = 0;                      // so often the player had deleted everything when this game was begun
    std::map<std::string, uint64_t> PlayedRuns;  // the latest, by how their ids begin: the SaveNumber of the last deed
    FIELDS(SaveCount, PlayfabUpdatedCount, suspendedCount, LoadedGameCount, UniqueGameId, LastSaved, SaveGameSource,
           LastBackUpSaved, FirstPlayerId, SaveNumber, Deletions, PlayedRuns)

    void CountDeed();
    bool IsPartOf(const SaveVersion& other) const;

    void IncrementGameLoaded() {
        SaveCount = PlayfabUpdatedCount = suspendedCount = 0;
        ++LoadedGameCount;
    }
};

// Which of two saves goes on, and why. The other one is worth a copy if something was played only there.
ENUM(SaveReasons, OfAnotherPlayer, BegunAfterADeletion, PlayedMore, SavedLast, OpenedLast, Same)
struct SaveChoice {
    bool TakesTheirs;
    SaveReasons Reason;
    bool KeepsOther;
};
SaveChoice Choose(const SaveVersion& ours, const SaveVersion& theirs, DateTime now);
