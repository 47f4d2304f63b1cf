#pragma once
#include "core/save/data/SaveData.h"
#include "engine/base/task.h"

class DateTime;

// Keeps the copy of the save that the player finds on another device.
class ICloudSave {
public:
    // Uploads the save as it is when the upload begins, and returns true when the cloud has it. Without `forceSync` it
    // uploads once a minute at most. While another upload runs, this does nothing, unless it is both forced and
    // `instant`. Then the earlier uploads go no further, so that a save that was cleared stays cleared.
    virtual Task<bool> TriggerSyncData(SaveData saveData, DateTime nowTime, std::string source, bool forceSync,
                                       bool instant) = 0;
    virtual bool IsSyncing() const = 0;
    // Returns the copy that the cloud had when the player logged in. If there was none, the result has no
    // PlayerAccountData.
    virtual Task<SaveData> GetServerSaveData() = 0;

protected:
    ~ICloudSave() = default;
};
