#pragma once
#include <string>

#include "core/save/data/Record.h"
#include "engine/base/task.h"

struct SaveData;

// The player's save.
//
// The active campaign is that of the event being played, else the main campaign.
class IPlayerDataService {
public:
    // The save tree; null until the start has chosen between the copies of this device and of the cloud.
    virtual SaveData* GetSaveData() = 0;
    virtual Task<SaveData*> WaitForSaveData() = 0;
    // The record of that type that holds now: of the level being played, its campaign or the account. Empty while
    // there is no save.
    template <class T>
    Saved<T> Section() {
        return Section<T>(false);
    }
    template <class T>
    Saved<T> MainSection() {  // the main campaign's, also during an event
        return Section<T>(true);
    }
    virtual Task<> LoadLocalSaveFile() = 0;
    virtual Task<bool> SetNewOrGetSaveDataIfNull() = 0;  // false when there is no telling what the cloud has
    virtual void LoadLevelData() = 0;                    // hands out all sections; see GetSaveDataEvent
    virtual void ResetSaveDataLock() = 0;
    virtual bool IsAllowedToSave() const = 0;  // nobody keeps a SaveLock or a OneSave
    // After a OneSave or a forced save: true once it is on the disk to stay. False when it could not be written, or
    // when the cloud is away and may replace it later.
    virtual Task<bool> WaitUntilSaved() = 0;
    virtual std::string GetPlayerId() = 0;
    // Beside the save, for whoever may ask for it later: as it is on the disk, or another player's.
    virtual void KeepCopyOfSave(std::string_view reason) = 0;
    virtual void KeepCopyOf(const SaveData& save, std::string_view reason) = 0;

    // End the program and delete what the player has. The second only sets this device's save aside, so that the next
    // start takes the cloud's.
    virtual Task<> ClearData() = 0;
    virtual Task<> LocalClearData() = 0;

protected:
    ~IPlayerDataService() = default;

private:
    virtual const void* FindSection(const char* type, bool forceMainCampaign) = 0;  // the Saved<T> that refers to it
    template <class T>
    Saved<T> Section(bool forceMainCampaign) {
        if (!GetSaveData()) return {};
        return *static_cast<const Saved<T>*>(FindSection(typeName<T>(), forceMainCampaign));
    }
};
