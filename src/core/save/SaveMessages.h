#pragma once
#include <string>

#include "engine/data/fields.h"

// Requests a save. While a SaveLock exists, only a request with `ForceSave` causes a save.
struct SaveGameEvent {
    bool ForceSave = false;
    // Whether to wait until the end of the frame, so that many requests cause only one save. Forced saves do not wait.
    bool EndOfFrame = false;
    // Whether the player has done or received something that makes this game newer than its copies on other devices.
    // Starting the game, looking around and the workers' automatic digging do not count.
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

// Published after GetSaveDataEvent, once all services have their sections of the save.
struct SaveDataLoadedEvent {};
