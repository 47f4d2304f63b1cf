#pragma once
#include <string>

#include "engine/base/result.h"

// Returns the usual folder for a program's data: $XDG_DATA_HOME/program, or ~/.local/share/program by default.
std::string userDataFolder(const std::string& program);

// Published when the data folder was removed while in use, and has been recreated. Subscribers must save their files
// there again.
struct DataFolderMadeAnew {};

// The folder that holds a player's data. While it is open, a lock keeps other instances of the program out.
class DataFolder {
public:
    DataFolder() = default;
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;

    // Opens the folder, and creates it if it is missing. Waits up to `patience` seconds for another instance to release
    // the folder: an instance may still be saving after its window was closed.
    Result<> open(const std::string& path, double patience = 0);
    bool isThere() const;  // false if the folder or its lock file has been removed or moved away
    const std::string& path() const { return _path; }

private:
    std::string _path;
    int _lock = -1;
};
