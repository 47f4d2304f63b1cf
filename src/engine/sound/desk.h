#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/bank.h"

// Stores the buses and the global parameters.
class SoundDesk {
public:
    struct Bus {
        std::string path;
        int parent = -1;
        float volume = 1;
        bool isMuted = false, isPaused = false;
        // The volume factor while other sounds duck this bus: the current value and its target.
        float duckGain = 1, duckTarget = 1;
    };

    SoundDesk() : _buses{{"bus:/"}} {}
    void add(const SoundBank& bank);  // existing buses and parameters keep their settings

    int find(std::string_view path) const;  // returns -1 if there is no such bus
    Bus& bus(int index) { return _buses[size_t(index)]; }
    bool lies(int bus, int within) const;
    float volume(int bus) const;  // includes the volumes of its parent buses
    // Ducks a bus to this fraction of its volume. Call this before each `updateDucking` for as long as the ducking
    // lasts. If several sounds duck the same bus, the lowest fraction applies.
    void duck(std::string_view path, float share);
    bool updateDucking(float seconds);  // moves the ducked volumes towards their targets; returns true if any changed
    bool isPaused(int bus) const;

    SoundParameter* parameter(std::string_view name);  // null if there is no such parameter
    const SoundParameter* parameter(std::string_view name) const;

private:
    std::vector<Bus> _buses;
    std::map<std::string, SoundParameter, std::less<>> _parameters;
};
