#pragma once
#include <string>

#include "engine/data/fields.h"

// Asks for a save. Without `ForceSave` there is none while saving is locked.
struct SaveGameEvent {
    bool ForceSave = false;
    bool EndOfFrame = false;  // together with all others that ask in this frame
    std::string Source;       // the reason, for logs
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
