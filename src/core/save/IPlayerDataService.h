#pragma once
#include <string>

#include "core/save/data/Record.h"
#include "engine/base/task.h"

struct SaveData;

// Gives access to the player's save.
class IPlayerDataService {
public:
    // Returns the root of the save. Null until startup has chosen between the local save and the cloud's.
    virtual SaveData* GetSaveData() = 0;
    virtual Task<SaveData*> WaitForSaveData() = 0;
    // Returns the save's record of type T, which may belong to the current level, its campaign or the account. Empty if
    // there is no save yet, or if the save has no such record.
    template <class T>
    Saved<T> Section() {
        return Section<T>(false);
    }
    template <class T>
    Saved<T> MainSection() {  // the main campaign's record, even during an event
        return Section<T>(true);
    }
    virtual Task<> LoadLocalSaveFile() = 0;
    // Chooses between the local save, the cloud's and a new game. When playing offline, uses the local save. Returns
    // false if fetching the cloud's save fails.
    virtual Task<bool> SetNewOrGetSaveDataIfNull() = 0;
    virtual void LoadLevelData() = 0;  // publishes GetSaveDataEvent, from which services get their sections
    virtual void ResetSaveDataLock() = 0;
    virtual bool IsAllowedToSave() const = 0;  // true while no SaveLock or SaveTransaction is active
    // Call this after a SaveTransaction or a forced save. Waits until that save is on disk. Returns false if it could
    // not be written, or while cloud saves are paused, for example because the cloud's save is still unknown.
    virtual Task<bool> WaitUntilSaved() = 0;
    virtual std::string GetPlayerId() = 0;
    // These functions write a copy next to the save file, in case it is needed later. KeepCopyOfSave copies the save
    // file; KeepCopyOf writes `save` instead.
    virtual void KeepCopyOfSave(std::string_view reason) = 0;
    virtual void KeepCopyOf(const SaveData& save, std::string_view reason) = 0;

    // These two functions reset the save, then quit the program. ClearData replaces this game with a new one, here and
    // in the cloud. LocalClearData only moves the local save aside, so that the next start loads the cloud's save.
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
