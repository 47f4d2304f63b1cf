#pragma once
#include <string>

#include "engine/base/task.h"

// A level that the simulator can play through, to show designers how long it takes.
class ISimulatable {
public:
    virtual bool SimulationComplete() const = 0;    // Returns whether the level is complete.
    virtual bool SimulationGoesOn() const = 0;      // Returns whether the simulation continues with the next level.
    virtual Task<> InitSim() = 0;                   // Waits until the level's clock has started.
    virtual void SetAutomated(bool automated) = 0;  // Sets whether the simulator is playing the level.
    // These functions return log messages. Times are in ticks.

    virtual std::string GetSimTimoutString() const = 0;
    virtual std::string GetSimCompleteWithTimeString(int64_t ticks) const = 0;
    virtual std::string GetSimCompleteWithRealtimeString(int64_t ticks) const = 0;

protected:
    ~ISimulatable() = default;
};

struct SimulatedLevelComplete {
    bool success = false;
};
