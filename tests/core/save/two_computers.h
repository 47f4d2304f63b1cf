#pragma once
#include <filesystem>
#include <string>

#include "core/save/SaveFile.h"

// Simulates a switch to the player's other computer, by swapping the two save files. Both computers share the cloud.
inline void goToTheOtherComputer(const std::string& dataFolder) {
    const std::string here = SaveFile::PathIn(dataFolder), there = dataFolder + "/TheOther.dat", between = there + "-";
    const auto move = [](const std::string& from, const std::string& to) {
        if (std::filesystem::exists(from)) std::filesystem::rename(from, to);
    };
    move(here, between);
    move(there, here);
    move(between, there);
}

// Copies the save to the other computer, which must not have one yet.
inline void copyToTheOtherComputer(const std::string& dataFolder) {
    std::filesystem::copy_file(SaveFile::PathIn(dataFolder), dataFolder + "/TheOther.dat");
}
