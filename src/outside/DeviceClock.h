#pragma once
#include "engine/base/living_object.h"

// The device's clock. Tests and headless runs use a frame-driven clock, which advances with the game's frames, so that
// days can be simulated in moments.
class DeviceClock : public LivingObject {
public:
    static constexpr int64_t TicksPerSecond = 10'000'000;
    static constexpr int64_t SecondsBefore1970 = 719'162ll * 86'400;  // from 0001-01-01 to 1970-01-01

    DeviceClock();
    explicit DeviceClock(int64_t utcTicks);  // a frame-driven clock that starts at `utcTicks`

    int64_t UtcTicks() const;  // ticks of 100 ns since 0001-01-01
    double Seconds() const;    // monotonic time in seconds, from an arbitrary start
    bool GoesWithFrames() const { return _beginning != 0; }
    // Advances a frame-driven clock without running any frames.
    void Pass(double seconds) { _passed += seconds; }

private:
    int64_t _beginning = 0;
    double _passed = 0;
};

// The clock for headless runs. Starts at the current time, or at the date set in ProgramOptions.
class SimulatedClock : public DeviceClock {
public:
    SimulatedClock();
};
