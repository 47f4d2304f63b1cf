#pragma once
#include "core/save/data/SaveData.h"
#include "engine/base/task.h"

class DateTime;

// The copy of the save that the player finds on another device.
class ICloudSave {
public:
    // Keeps this tree in the cloud, as it is when the upload begins. Without `forceSync` that happens once a minute at
    // most. While another upload runs nothing happens, except for an instant one: it takes the place of all before it,
    // so that a save that was cleared stays cleared. True when the cloud has the tree.
    virtual Task<bool> TriggerSyncData(SaveData saveData, DateTime nowTime, std::string source, bool forceSync,
                                       bool instant) = 0;
    virtual bool IsSyncing() const = 0;
    // The copy that the cloud had when the player logged in; without an account when there was none.
    virtual Task<SaveData> GetServerSaveData() = 0;

protected:
    ~ICloudSave() = default;
};
