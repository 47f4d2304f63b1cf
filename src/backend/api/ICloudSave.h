#pragma once
#include "core/save/data/SaveData.h"
#include "engine/base/task.h"

class DateTime;

// Keeps a copy of the save in the cloud, so that the player finds it on another device.
class ICloudSave {
public:
    // Uploads the save as it is when the upload begins. Returns true if the cloud has it then. Without `forceSync`,
    // this happens once a minute at most. Nothing happens while another upload runs, unless `forceSync` and `instant`
    // are both set: then the earlier upload goes no further.
    virtual Task<bool> TriggerSyncData(SaveData saveData, DateTime nowTime, std::string source, bool forceSync,
                                       bool instant) = 0;
    virtual bool IsSyncing() const = 0;
    // Returns the copy that the cloud had when the player logged in. If there was none, the result has no
    // PlayerAccountData.
    virtual Task<SaveData> GetServerSaveData() = 0;

protected:
    ~ICloudSave() = default;
};
