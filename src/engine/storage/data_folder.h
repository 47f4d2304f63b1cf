#pragma once
#include <string>

#include "engine/base/result.h"

// Where a program keeps its data when nobody says otherwise: $XDG_DATA_HOME/program, usually in ~/.local/share.
std::string userDataFolder(const std::string& program);

// Somebody had removed the folder while it was in use. Whoever has a file there writes it again.
struct DataFolderMadeAnew {};

// The folder with all that a player has. While it is open, no other instance of the program can open it.
class DataFolder {
public:
    DataFolder() = default;
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;

    // Makes the folder when it is missing. Another instance whose window was just closed may still be saving there:
    // `patience` is how many seconds it gets.
    Result<> open(const std::string& path, double patience = 0);
    bool isThere() const;  // false once somebody has removed it, or put another in its place
    const std::string& path() const { return _path; }

private:
    std::string _path;
    int _lock = -1;
};
