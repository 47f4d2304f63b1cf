#pragma once
#include <string>

#include "engine/data/fields.h"

// Asks for a save. Without `ForceSave` there is none while saving is locked.
struct SaveGameEvent {
    bool ForceSave = false;
    bool EndOfFrame = false;  // together with all others that ask in this frame
    // The player has done something, or has got something, which makes this game newer than its copies on other
    // devices. A start, a look and what the crew does alone do not.
    bool HasPlayed = false;
    std::string Source;  // the reason, for logs
};

// What SaveLock and OneSave tell the save; see SaveHolds.h.
ENUM(LockStateTypes, LockSaveData, UnlockSaveData)
struct SaveGameLockStateChangeEvent {
    LockStateTypes LockStateRequested = LockStateTypes::LockSaveData;
    int HoldNumber = 0;
};
struct OneSaveBegunEvent {
    SaveGameEvent Save;
};
struct OneSaveEndedEvent {};

// Every service has its sections of the save; see GetSaveDataEvent.
struct SaveDataLoadedEvent {};
