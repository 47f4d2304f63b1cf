#pragma once
#include <string>

#include "core/save/data/Record.h"
#include "engine/base/task.h"

struct SaveData;

// Gives access to the player's save.
class IPlayerDataService {
public:
    // Returns the save tree; null until the start has chosen between the copies of this device and of the cloud.
    virtual SaveData* GetSaveData() = 0;
    virtual Task<SaveData*> WaitForSaveData() = 0;
    // Returns the record of type T that belongs to the level being played, to its campaign or to the account. Empty
    // while there is no save.
    template <class T>
    Saved<T> Section() {
        return Section<T>(false);
    }
    template <class T>
    Saved<T> MainSection() {  // the main campaign's record, also during an event
        return Section<T>(true);
    }
    virtual Task<> LoadLocalSaveFile() = 0;
    virtual Task<bool> SetNewOrGetSaveDataIfNull() = 0;  // false when the cloud cannot be asked for its save
    virtual void LoadLevelData() = 0;                    // hands out all sections; see GetSaveDataEvent
    virtual void ResetSaveDataLock() = 0;
    virtual bool IsAllowedToSave() const = 0;  // true while nobody keeps a SaveLock or a SaveTransaction
    // Waits until a SaveTransaction or a forced save has reached the disk. Returns false when that fails, or when the
    // cloud's save may still replace the one on the disk.
    virtual Task<bool> WaitUntilSaved() = 0;
    virtual std::string GetPlayerId() = 0;
    // These functions write a copy into a file beside the save, in case somebody asks for it later. KeepCopyOfSave
    // copies the save on the disk, KeepCopyOf another game's save.
    virtual void KeepCopyOfSave(std::string_view reason) = 0;
    virtual void KeepCopyOf(const SaveData& save, std::string_view reason) = 0;

    // These two functions end the program. ClearData puts a new game in the place of this one, also in the cloud.
    // LocalClearData only sets this device's save aside, so that the next start takes the cloud's.
    virtual Task<> ClearData() = 0;
    virtual Task<> LocalClearData() = 0;

protected:
    ~IPlayerDataService() = default;

private:
    virtual const void* FindSection(const char* type, bool forceMainCampaign) = 0;  // returns the section's Saved<T>
    template <class T>
    Saved<T> Section(bool forceMainCampaign) {
        if (!GetSaveData()) return {};
        return *static_cast<const Saved<T>*>(FindSection(typeName<T>(), forceMainCampaign));
    }
};
