#include "core/util/Random.h"

#include <algorithm>
#include <cstdlib>
#include <random>

Random::Random(uint32_t seed) : _state(seed ? seed : 1) {  // a state of 0 would never change
    Next();
}

std::optional<uint32_t> Random::ChosenSeed() {
    const char* chosen = std::getenv("TOLLMARK_SEED");
    if (!chosen) return {};
    return std::max<uint32_t>(1, uint32_t(std::strtoul(chosen, nullptr, 10)));
}

uint32_t Random::Next() {
    while (!_state) _state = ChosenSeed().value_or(std::random_device()());
    const uint32_t drawn = _state;
    _state ^= _state << 13;
    _state ^= _state >> 17;
    _state ^= _state << 5;
    return drawn;
}

float Random::NextFloat() { return float(Next() >> 9) / (1 << 23); }

int Random::NextInt(int end) { return end > 0 ? int(uint64_t(end) * Next() >> 32) : 0; }
