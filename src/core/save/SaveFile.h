#pragma once
#include <memory>

#include "core/save/data/SaveData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/content.h"

class DeviceClock;
struct SaveVersion;

ENUM(SaveGameSources, NewSaveFile, LocalSaveFile, Playfab_NoLocal, Playfab_Latest, Playfab_LocalCorrupted)

struct LocalSaveSettings : AssetObject {
    std::string PassPhrase;
};

// Returns a file name suffix with the reason and the current time: "damaged-2026-03-04T10-00-00Z".
std::string DatedEnding(std::string_view reason);

// Reads and writes the save on this device, PlayerData.dat.
class SaveFile : public LivingObject {
public:
    SaveFile();
    ~SaveFile() override;  // waits until all saves are written

    // Returns the path of the save in this folder. If the save is a symbolic link, returns the path of its target:
    // otherwise removing the save would only remove the link.
    static std::string PathIn(const std::string& dataFolder);
    const std::string Path;
    static bool IsOfAPlayer(const std::string& dataFolder);  // whether the save's player was asked for consent

    // Loads the save. A file that is not a save is renamed, with the time in its new name. If only a part is damaged,
    // the rest is loaded and a copy of the whole file is kept. Load returns Playfab_LocalCorrupted in both cases,
    // unless only individual values are lost. Throws an Error if the file exists but cannot be read.
    SaveGameSources Load(SaveData& save);

    // Copies the values immediately, and writes them on another thread. If a newer save arrives before writing has
    // started, the older one is dropped.
    void Write(SaveData save, std::string source);
    Task<bool> WaitUntilWritten();  // waits for the latest save; returns false if it could not be written
    void Remove();                  // removes the save and all of its copies
    void RemoveCopies();
    void RemoveDeletedCopies(const SaveVersion& game);  // removes copies of games deleted before `game` started
    // These functions keep a dated copy next to the save file. SetAside moves the save file itself instead.
    void KeepCopy(std::string_view reason) const;
    void KeepCopyOf(const SaveData& other, std::string_view reason) const;
    void SetAside();

private:
    struct Unwritten {
        Json tree;  // the values of `save` when Write was called
        SaveData save;
        std::string source;
        int number;
    };
    struct Writing;
    void BeginWriting();
    void FinishWriting();  // blocks until the file is written
    void DropUnwritten();
    void WriteCopy(const std::string& text, std::string_view reason) const;
    std::vector<std::string> CopiesFor(std::string_view reason) const;
    void RemoveOldCopies(std::string_view reason) const;
    Task<> WriteOn();

    std::string _passPhrase;
    std::optional<Unwritten> _unwritten;
    std::unique_ptr<Writing> _writing;
    int _taken = 0, _tried = 0, _written = 0;  // numbers of the latest save requested, attempted and written
    Inject<DeviceClock> _deviceClock;
};
