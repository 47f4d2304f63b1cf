#pragma once
#include <string>

#include "engine/base/task.h"

// A level that the simulator can play, so that designers see how long it takes.
class ISimulatable {
public:
    virtual bool SimulationComplete() const = 0;    // Tells whether this level has been played to its end.
    virtual bool SimulationGoesOn() const = 0;      // Tells whether another level is to be simulated after this one.
    virtual Task<> InitSim() = 0;                   // Waits until the level's clock runs.
    virtual void SetAutomated(bool automated) = 0;  // Tells the level whether the simulator plays it.
    // These functions return texts for the log. Their times are in ticks.

    virtual std::string GetSimTimoutString() const = 0;
    virtual std::string GetSimCompleteWithTimeString(int64_t ticks) const = 0;
    virtual std::string GetSimCompleteWithRealtimeString(int64_t ticks) const = 0;

protected:
    ~ISimulatable() = default;
};

struct SimulatedLevelComplete {
    bool success = false;
};
