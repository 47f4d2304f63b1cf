#pragma once
#include "core/time/DateTime.h"

// The bookkeeping of the save itself. It tells which of two copies is the newer one.
struct SaveVersion {
    uint64_t SaveCount = 0;  // this and the next two since the game was loaded
    uint64_t PlayfabUpdatedCount = 0;
    uint64_t suspendedCount = 0;
    uint64_t LoadedGameCount = 0;
    std::string UniqueGameId;  // of this run of the game
    DateTime LastSaved;
    std::string SaveGameSource;
    DateTime LastBackUpSaved;
    std::string FirstPlayerId;  // who began it: tells another game from an older state of this one
    uint64_t SaveNumber = 0;    // grows with each save of what was played, whatever the clock says; 0 in very old ones
    uint64_t Deletions = 0;     // so often the player had deleted everything when this game was begun
    FIELDS(SaveCount, PlayfabUpdatedCount, suspendedCount, LoadedGameCount, UniqueGameId, LastSaved, SaveGameSource,
           LastBackUpSaved, FirstPlayerId, SaveNumber, Deletions)

    bool IsOfAnotherGameThan(const SaveVersion& other) const;
    bool IsNewerThan(const SaveVersion& other, DateTime now) const;
    bool WasOpenedAfter(const SaveVersion& other) const;  // both were played equally far, and nobody has played since
    void BecomeNewerThan(const SaveVersion& other, DateTime now);

    void IncrementGameLoaded() {
        SaveCount = PlayfabUpdatedCount = suspendedCount = 0;
        ++LoadedGameCount;
    }
};
