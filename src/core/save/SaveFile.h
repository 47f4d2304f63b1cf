#pragma once
#include <memory>

#include "core/save/data/SaveData.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/content.h"

class DeviceClock;
struct SaveVersion;

// Says where a save came from.
ENUM(SaveGameSources, NewSaveFile, LocalSaveFile, Playfab_NoLocal, Playfab_Latest, Playfab_LocalCorrupted)

struct LocalSaveSettings : AssetObject {
    std::string PassPhrase;
};

// Returns the ending for the name of a save that is set aside, made of the reason and the time:
// "damaged-2026-03-04T10-00-00Z".
std::string DatedEnding(std::string_view reason);

// The save on this device, PlayerData.dat.
class SaveFile : public LivingObject {
public:
    SaveFile();
    ~SaveFile() override;  // waits until all saves are written

    // The path of the save. If the player has put a link in its place, this is the path of the file behind the link:
    // else removing the save would only remove the link.
    static std::string PathIn(const std::string& dataFolder);
    const std::string Path;
    static bool IsOfAPlayer(const std::string& dataFolder);  // whether the save's player was asked for consent

    // Reads the save. A file that is no save is moved aside under a name with the time. If only a part is damaged, the
    // rest is read and a copy of the whole file is kept. Both count as corrupted, unless only single values are lost.
    // Throws an Error if the file may not be opened, and leaves it as it is.
    SaveGameSources Load(SaveData& save);

    // Takes the values over at once, and writes them on another thread. A save that still waits for the disk is dropped
    // when a later one comes.
    void Write(SaveData save, std::string source);
    Task<bool> WaitUntilWritten();  // whether the last save so far, or a later one, has reached the disk
    void Remove();                  // removes the save and all copies that were set aside
    void RemoveCopies();
    void RemoveDeletedCopies(const SaveVersion& game);  // removes copies of games deleted before `game` began
    // These functions keep a save beside the file, under a name with the time. SetAside moves the file itself there.
    void KeepCopy(std::string_view reason) const;
    void KeepCopyOf(const SaveData& other, std::string_view reason) const;
    void SetAside();

private:
    struct Unwritten {
        Json tree;  // the values of `save` when it was taken over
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
    int _taken = 0, _tried = 0, _written = 0;  // the numbers of the latest save taken over, tried and written
    Inject<DeviceClock> _deviceClock;
};
