#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/bank.h"

// The buses and the global parameters.
class SoundDesk {
public:
    struct Bus {
        std::string path;
        int parent = -1;
        float volume = 1;
        bool isMuted = false, isPaused = false;
        float hush = 1, wantedHush = 1;  // what other sounds leave of it, now and soon
    };

    SoundDesk() : _buses{{"bus:/"}} {}
    void add(const SoundBank& bank);  // what exists already keeps its settings

    int find(std::string_view path) const;  // -1: there is none
    Bus& bus(int index) { return _buses[size_t(index)]; }
    bool lies(int bus, int within) const;
    float volume(int bus) const;                   // with those of all buses around it
    void hush(std::string_view path, float rest);  // until the next `glide`
    bool glide(float seconds);                     // towards what was wished for; whether a volume has changed
    bool isPaused(int bus) const;

    SoundParameter* parameter(std::string_view name);  // null: there is none
    const SoundParameter* parameter(std::string_view name) const;

private:
    std::vector<Bus> _buses;
    std::map<std::string, SoundParameter, std::less<>> _parameters;
};
