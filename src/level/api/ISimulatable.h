#pragma once
#include <string>

#include "engine/base/task.h"

// A level that the simulator lets the auto-player play, so that its makers see how long it takes.
class ISimulatable {
public:
    virtual bool SimulationComplete() const = 0;    // the last gate of this level has opened
    virtual bool SimulationGoesOn() const = 0;      // then another level follows
    virtual Task<> InitSim() = 0;                   // waits until the level's clock runs
    virtual void SetAutomated(bool automated) = 0;  // it is played by the simulator
    // For the log; the times are in ticks.
    virtual std::string GetSimTimoutString() const = 0;
    virtual std::string GetSimCompleteWithTimeString(int64_t ticks) const = 0;
    virtual std::string GetSimCompleteWithRealtimeString(int64_t ticks) const = 0;

protected:
    ~ISimulatable() = default;
};

struct SimulatedLevelComplete {
    bool success = false;
};
