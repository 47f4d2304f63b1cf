#pragma once
#include "core/save/data/SaveData.h"
#include "engine/base/task.h"

class DateTime;

// Stores a copy of the save in the cloud, so that the player can continue on another device.
class ICloudSave {
public:
    // Uploads the save, including any changes made before the upload begins. Returns whether the cloud has stored it.
    // Without `forceSync`, uploads at most once a minute. Does nothing while another upload is running, unless both
    // `forceSync` and `instant` are set: the new upload then supersedes the running one.
    virtual Task<bool> TriggerSyncData(SaveData saveData, DateTime nowTime, std::string source, bool forceSync,
                                       bool instant) = 0;
    virtual bool IsSyncing() const = 0;
    // Returns the save that was in the cloud when the player logged in, or its backup if that save is corrupt. If there
    // was no save, the result has no PlayerAccountData.
    virtual Task<SaveData> GetServerSaveData() = 0;

protected:
    ~ICloudSave() = default;
};
