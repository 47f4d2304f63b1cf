#pragma once
#include <cstdint>
#include <optional>

#include "engine/base/game.h"

// A random number generator. The same seed gives the same numbers on every machine.
class Random {
public:
    Random() = default;  // seeded at the first draw, with ChosenSeed or else a random seed
    explicit Random(uint32_t seed);
    bool Seeded() const { return _state; }
    static std::optional<uint32_t> ChosenSeed();  // returns the seed in the environment variable TOLLMARK_SEED, if set

    uint32_t Next();
    float NextFloat();     // returns a number in [0, 1)
    int NextInt(int end);  // returns a number in [0, end)
    int Range(int from, int end) { return from + NextInt(end - from); }
    float Range(float from, float to) { return from + (to - from) * NextFloat(); }

private:
    uint32_t _state = 0;
};

// The random generator for gameplay. Results that must be reproducible use a Random with its own seed instead. Tests
// seed GameRandom.
inline PerGame<Random> GameRandom;

// The random generator for visuals. It is separate, so that effects never change what the player wins.
inline PerGame<Random> LooksRandom;
