#pragma once
#include "engine/base/living_object.h"

// The device's clocks. Tests and headless runs let them go with the frames of the game, so that days can pass in a
// moment.
class DeviceClock : public LivingObject {
public:
    static constexpr int64_t TicksPerSecond = 10'000'000;
    static constexpr int64_t SecondsBefore1970 = 719'162ll * 86'400;  // since the first day of year 1

    DeviceClock();
    explicit DeviceClock(int64_t utcTicks);  // begins at `utcTicks` and goes with the frames

    int64_t UtcTicks() const;  // ticks of 100 ns since the first day of year 1
    double Seconds() const;    // seconds since some moment; never goes back
    bool GoesWithFrames() const { return _beginning != 0; }
    // Lets time pass without frames, on a clock that goes with the frames.
    void Pass(double seconds) { _passed += seconds; }

private:
    int64_t _beginning = 0;
    double _passed = 0;
};

// The clock of headless runs. It begins now, or on the date of the program's options.
class SimulatedClock : public DeviceClock {
public:
    SimulatedClock();
};
