#pragma once
#include <string>

#include "engine/data/fields.h"

// Asks for a save. Without `ForceSave` there is none while saving is locked.
struct SaveGameEvent {
    bool ForceSave = false;
    bool EndOfFrame = false;  // together with all others that ask in this frame
    std::string Source;       // the reason, for logs
};

// Holds saves back while something changes step by step. Each lock is counted.
ENUM(LockStateTypes, LockSaveData, UnlockSaveData)
struct SaveGameLockStateChangeEvent {
    LockStateTypes LockStateRequested = LockStateTypes::LockSaveData;
};

// Every service has its sections of the save; see GetSaveDataEvent.
struct SaveDataLoadedEvent {};
