#pragma once
#include <cstdint>
#include <random>
#include <string>

// A fuzzer. Returns damaged copies of valid files, as faulty disks, bad connections or curious players might leave
// them. The seed is fixed, so every run creates the same variants.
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
