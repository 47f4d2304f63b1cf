#pragma once
#include <cstdint>

#include "engine/base/game.h"

// Random numbers: the same seed gives the same ones on every machine.
class Random {
public:
    Random() = default;  // takes a seed from the device at its first draw
    explicit Random(uint32_t seed);
    bool Seeded() const { return _state; }

    uint32_t Next();
    float NextFloat();     // from 0, always below 1
    int NextInt(int end);  // from 0, below the end
    int Range(int from, int end) { return from + NextInt(end - from); }
    float Range(float from, float to) { return from + (to - from) * NextFloat(); }

private:
    uint32_t _state = 0;
};

// What the game draws from, unless something has to come out the same again. Tests give it a seed.
inline PerGame<Random> GameRandom;

// What only is seen or heard draws from this one, so that it never changes what the player wins.
inline PerGame<Random> LooksRandom;
