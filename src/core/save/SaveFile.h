#pragma once
#include <memory>

#include "core/save/data/SaveData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/content.h"

class DeviceClock;
struct SaveVersion;

// Where a save came from.
ENUM(SaveGameSources, NewSaveFile, LocalSaveFile, Playfab_NoLocal, Playfab_Latest, Playfab_LocalCorrupted)

struct LocalSaveSettings : AssetObject {
    std::string PassPhrase;
};

// How the name of a save ends that is kept beside the present one: "damaged-2026-03-04T10-00-00Z".
std::string DatedEnding(std::string_view reason);

// The save on this device, PlayerData.dat.
class SaveFile : public Living {
public:
    SaveFile();
    ~SaveFile() override;  // when all is written

    // Where the player has put a link in place of the save, this is the file behind it. Else removing the save would
    // only remove the link.
    static std::string PathIn(const std::string& dataFolder);
    const std::string Path;
    static bool IsOfAPlayer(const std::string& dataFolder);  // who was asked for consent, whatever else is missing

    // A file with nonsense in it is moved aside under a name with the time. Where only a part is nonsense, the rest
    // is read and a copy of the whole is kept. Both count as corrupted, unless single values are all that is missing.
    // One that may not be opened is left as it is: that throws an Error.
    SaveGameSources Load(SaveData& save);

    // Takes the tree as it is. The slow rest, up to the disk, is done on another thread; a later save may take the
    // place of one that has to wait for it.
    void Write(SaveData save, std::string source);
    Task<bool> WaitUntilWritten();  // whether the last save so far, or a later one, has reached the disk
    void Remove();                  // with all copies that were set aside
    void RemoveCopies();
    void RemoveDeletedCopies(const SaveVersion& game);  // of what was deleted when it was begun
    // What is kept beside it has a name with the time. The last of these takes the file itself away.
    void KeepCopy(std::string_view reason) const;
    void KeepCopyOf(const SaveData& other, std::string_view reason) const;
    void SetAside();

private:
    struct Unwritten {
        Json tree;  // as it was then
        SaveData save;
        std::string source;
        int number;
    };
    struct Writing;
    void BeginWriting();
    void FinishWriting();  // waits for the disk
    void DropUnwritten();
    void WriteCopy(const std::string& text, std::string_view reason) const;
    std::vector<std::string> CopiesFor(std::string_view reason) const;
    void RemoveOldCopies(std::string_view reason) const;
    Task<> WriteOn();

    std::string _passPhrase;
    std::optional<Unwritten> _unwritten;
    std::unique_ptr<Writing> _writing;
    int _taken = 0, _tried = 0, _written = 0;  // saves are numbered: the last that was taken over, tried and written
    Inject<DeviceClock> _deviceClock;
};
