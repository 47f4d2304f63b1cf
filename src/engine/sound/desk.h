#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/bank.h"

// Keeps the buses and the global parameters.
class SoundDesk {
public:
    struct Bus {
        std::string path;
        int parent = -1;
        float volume = 1;
        bool isMuted = false, isPaused = false;
        // The share of the bus's volume that other sounds leave to it, now and soon.
        float duckGain = 1, duckTarget = 1;
    };

    SoundDesk() : _buses{{"bus:/"}} {}
    void add(const SoundBank& bank);  // buses and parameters that exist already keep their settings

    int find(std::string_view path) const;  // returns -1 if there is no such bus
    Bus& bus(int index) { return _buses[size_t(index)]; }
    bool lies(int bus, int within) const;
    float volume(int bus) const;  // includes the volumes of all buses around it
    // Makes the next `updateDucking` move the bus's volume towards this share.
    void duck(std::string_view path, float share);
    bool updateDucking(float seconds);  // moves volumes towards what `duck` asked for; true if any changed
    bool isPaused(int bus) const;

    SoundParameter* parameter(std::string_view name);  // null if there is no such parameter
    const SoundParameter* parameter(std::string_view name) const;

private:
    std::vector<Bus> _buses;
    std::map<std::string, SoundParameter, std::less<>> _parameters;
};
