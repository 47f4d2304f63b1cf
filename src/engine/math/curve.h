#pragma once
#include <vector>

#include "engine/data/fields.h"
#include "engine/math/math.h"

// Values over time, which designers write in the same notation as animation clips:
//
//     0.5
//     [[0, 0], [0.3, 1, "overshoot"]]            time, value and easing: smooth (default), in, out, overshoot, linear
//     {"wave": [0.1, 2, 0.25, 1], "abs": true}   amplitude, cycles, phase and offset; abs flips the lower half up
//
// A ColorCurve is written as one colour, or as a list of keys whose values are colours.

enum class Easing : unsigned char { Smooth, In, Out, Overshoot, Linear };

template <class Value>
struct CurveKey {
    float time = 0;
    Value value{};
    Easing easing = Easing::Smooth;  // the easing from the previous key to this one
    FIELDS(time, value, easing)
};

ENUM(WrapMode, Default, Once, Loop, PingPong = 4, ClampForever = 8)

struct Curve {
    Curve(float value = 0) : offset(value) {}

    float at(float time, float length = 1) const;  // a wave completes its `cycles` in the time `length`

    std::vector<CurveKey<float>> keys;  // empty if the curve is a constant or a wave
    float offset, size = 0, cycles = 0, phase = 0;
    bool positive = false;
    // Remote config may set these, but they have no effect: outside the range of its keys, a curve is constant.
    WrapMode preWrapMode{}, postWrapMode{};
};

struct ColorCurve {
    Color at(float time) const;

    std::vector<CurveKey<Color>> keys;
};

JSON_CONVERTER(Curve)
JSON_CONVERTER(ColorCurve)
