#pragma once
#include <vector>

#include "engine/data/fields.h"
#include "engine/math/math.h"

// Values over time as designers write them, in the notation of the models' clips:
//
//     0.5
//     [[0, 0], [0.3, 1, "overshoot"]]            time, value and how it gets there: smooth (if left out), in, out,
//                                                overshoot or linear
//     {"wave": [0.1, 2, 0.25, 1], "abs": true}   size, cycles, phase and offset; abs turns the lower half up
//
// A ColorCurve is written as one colour, or as a list of keys whose values are colours.

enum class Easing : unsigned char { Smooth, In, Out, Overshoot, Linear };

template <class Value>
struct CurveKey {
    float time = 0;
    Value value{};
    Easing easing = Easing::Smooth;  // how the value gets here from the key before
    FIELDS(time, value, easing)
};

ENUM(WrapMode, Default, Once, Loop, PingPong = 4, ClampForever = 8)

struct Curve {
    Curve(float value = 0) : offset(value) {}

    float at(float time, float length = 1) const;  // `length` is the time in which a wave has its cycles

    std::vector<CurveKey<float>> keys;  // empty for a number or a wave
    float offset, size = 0, cycles = 0, phase = 0;
    bool positive = false;
    // Remote changes may set these, but they have no effect: before and after its keys, a curve stays level.
    WrapMode preWrapMode{}, postWrapMode{};
};

struct ColorCurve {
    Color at(float time) const;

    std::vector<CurveKey<Color>> keys;
};

JSON_CONVERTER(Curve)
JSON_CONVERTER(ColorCurve)
