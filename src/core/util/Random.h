#pragma once
#include <cstdint>
#include <optional>

#include "engine/base/game.h"

// Draws random numbers. The same seed gives the same numbers on every machine.
class Random {
public:
    Random() = default;  // takes its seed at the first draw: ChosenSeed or, without that, a random one
    explicit Random(uint32_t seed);
    bool Seeded() const { return _state; }
    static std::optional<uint32_t> ChosenSeed();  // TOLLMARK_SEED in the environment, so that a run can be repeated

    uint32_t Next();
    float NextFloat();     // returns a number from 0 to below 1
    int NextInt(int end);  // returns a number from 0 to below `end`
    int Range(int from, int end) { return from + NextInt(end - from); }
    float Range(float from, float to) { return from + (to - from) * NextFloat(); }

private:
    uint32_t _state = 0;
};

// Decides what happens by chance in the game. Where the same result has to come again, a Random with its own seed is
// used instead. Tests give GameRandom a seed.
inline PerGame<Random> GameRandom;

// The generator for what is only seen or heard. It is a separate one, so that effects never change what the player
// wins.
inline PerGame<Random> LooksRandom;
