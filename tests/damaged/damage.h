#pragma once
#include <cstdint>
#include <random>
#include <string>

// Damages good files in the ways that disks, networks and curious players do. Every run makes the same variants.
class Damage {
public:
    std::string of(const std::string& good);

private:
    size_t below(size_t limit) { return limit ? _random() % limit : 0; }
    void cutOff(std::string& file);
    void flipBits(std::string& file);
    void movePart(std::string& file);
    void writeAbsurdNumber(std::string& file);
    void nestDeeply(std::string& file);
    void mixValues(std::string& file);

    std::mt19937 _random{20};
};
