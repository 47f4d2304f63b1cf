#pragma once
#include <string>

#include "engine/base/result.h"

// Where a program keeps its data when nobody says otherwise: $XDG_DATA_HOME/program, usually in ~/.local/share.
std::string userDataFolder(const std::string& program);

// The folder with all that a player has. While it is open, no other instance of the program can open it.
class DataFolder {
public:
    DataFolder() = default;
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;

    Result<> open(const std::string& path);  // makes it when it is missing
    const std::string& path() const { return _path; }

private:
    std::string _path;
    int _lock = -1;
};
