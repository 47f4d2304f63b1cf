#pragma once
#include <filesystem>
#include <string>

#include "core/save/SaveFile.h"

// The player goes to the other one of two computers: both share the cloud, and each has a save of its own.
inline void goToTheOtherComputer(const std::string& dataFolder) {
    const std::string here = SaveFile::PathIn(dataFolder), there = dataFolder + "/TheOther.dat", between = there + "-";
    const auto move = [](const std::string& from, const std::string& to) {
        if (std::filesystem::exists(from)) std::filesystem::rename(from, to);
    };
    move(here, between);
    move(there, here);
    move(between, there);
}

// What was played so far is on both.
inline void copyToTheOtherComputer(const std::string& dataFolder) {
    std::filesystem::copy_file(SaveFile::PathIn(dataFolder), dataFolder + "/TheOther.dat");
}
