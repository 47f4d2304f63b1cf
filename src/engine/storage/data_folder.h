#pragma once
#include <string>

#include "engine/base/result.h"

// Returns the usual folder for a program's data: $XDG_DATA_HOME/program, mostly in ~/.local/share.
std::string userDataFolder(const std::string& program);

// This message is published when the data folder was removed while in use, and has been made anew. Whoever has a file
// there must write it again.
struct DataFolderMadeAnew {};

// The folder with all data of a player. While it is open, no other instance of the program can open it.
class DataFolder {
public:
    DataFolder() = default;
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;

    // Makes the folder if it is missing, and opens it. Waits up to `patience` seconds for another instance, which may
    // still be saving there after its window was closed.
    Result<> open(const std::string& path, double patience = 0);
    bool isThere() const;  // false if somebody has removed the folder or moved it away
    const std::string& path() const { return _path; }

private:
    std::string _path;
    int _lock = -1;
};
