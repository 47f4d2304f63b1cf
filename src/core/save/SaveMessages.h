#pragma once
#include <string>

#include "engine/data/fields.h"

// Asks for a save. While a SaveLock is kept, only a request with `ForceSave` leads to one.
struct SaveGameEvent {
    bool ForceSave = false;
    bool EndOfFrame = false;  // unless forced, waits for the frame's end, so that many requests lead to one save
    // The player has done something, or has got something, which makes this game newer than its copies on other
    // devices. Starting the game, looking around and what the workers do by themselves do not count.
    bool HasPlayed = false;
    std::string Source;  // the reason, for logs
};

// SaveLock and SaveTransaction publish these messages when they begin and end; see SaveHolds.h.
ENUM(LockStateTypes, LockSaveData, UnlockSaveData)
struct SaveGameLockStateChangeEvent {
    LockStateTypes LockStateRequested = LockStateTypes::LockSaveData;
    int HoldNumber = 0;
};
struct SaveTransactionBegunEvent {
    SaveGameEvent Save;
};
struct SaveTransactionEndedEvent {};

// Published after GetSaveDataEvent, when its listeners have got their sections of the save.
struct SaveDataLoadedEvent {};
