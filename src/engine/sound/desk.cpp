#include "engine/sound/desk.h"

#include <algorithm>
#include <utility>

void SoundDesk::add(const SoundBank& bank) {
    for (const std::string& path : bank.buses)
        if (find(path) < 0) _buses.push_back({path});
    for (Bus& bus : _buses) {
        bus.parent = -1;
        for (const Bus& other : _buses) {
            const bool isAround = other.path.size() < bus.path.size() && bus.path.starts_with(other.path) &&
                                  (other.path.ends_with('/') || bus.path[other.path.size()] == '/');
            if (isAround && (bus.parent < 0 || other.path.size() > _buses[size_t(bus.parent)].path.size()))
                bus.parent = int(&other - _buses.data());
        }
    }
    _parameters.insert(bank.parameters.begin(), bank.parameters.end());
}

int SoundDesk::find(std::string_view path) const {
    const auto found = std::find_if(_buses.begin(), _buses.end(), [&](const Bus& bus) { return bus.path == path; });
    return found == _buses.end() ? -1 : int(found - _buses.begin());
}

bool SoundDesk::lies(int bus, int within) const {
    while (bus >= 0 && bus != within) bus = _buses[size_t(bus)].parent;
    return bus >= 0;
}

float SoundDesk::volume(int bus) const {
    float volume = 1;
    while (bus >= 0) {
        const Bus& each = _buses[size_t(bus)];
        volume *= each.isMuted ? 0 : each.volume * each.duckGain;
        bus = each.parent;
    }
    return volume;
}

void SoundDesk::duck(std::string_view path, float share) {
    if (const int index = find(path); index >= 0) bus(index).duckTarget = std::min(bus(index).duckTarget, share);
}

bool SoundDesk::updateDucking(float seconds) {
    static constexpr float down = 0.15f, up = 1;  // seconds between full volume and silence
    bool hasMoved = false;
    for (Bus& bus : _buses) {
        const float target = std::exchange(bus.duckTarget, 1.f);
        const float next = clamp(target, bus.duckGain - seconds / down, bus.duckGain + seconds / up);
        hasMoved |= std::exchange(bus.duckGain, next) != next;
    }
    return hasMoved;
}

bool SoundDesk::isPaused(int bus) const {
    while (bus >= 0 && !_buses[size_t(bus)].isPaused) bus = _buses[size_t(bus)].parent;
    return bus >= 0;
}

const SoundParameter* SoundDesk::parameter(std::string_view name) const {
    const auto found = _parameters.find(name);
    return found == _parameters.end() ? nullptr : &found->second;
}

SoundParameter* SoundDesk::parameter(std::string_view name) {
    return const_cast<SoundParameter*>(std::as_const(*this).parameter(name));
}
