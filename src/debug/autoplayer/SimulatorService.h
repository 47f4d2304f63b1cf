#pragma once
#include <string>

#include "core/application/FromLevel.h"
#include "engine/base/task.h"
#include "engine/data/content.h"

class DeviceClock;
class IDecisionPointTimeProvider;
class ISimulatable;
class TimeService;
struct ProgramOptions;

// How the simulator moves the clock.
struct SimulatorSettings : AssetObject {
    bool SkipToNextDecisionPoint = false;  // to where an obstacle breaks or a building pays, and a step further
    float UpdateDeltaTimeMultiplier = 1;   // the shortest step, in sixtieths of a second
    int UpdatesPerRefresh = 1;             // steps between two frames
    float MaxLevelPlayTimeHours = 24;
    bool LogRealtimeLevelSimulationDuration = false;
};

// Plays level after level as fast as the machine can, logs how long each would have taken, and ends the program. It
// only drives the clock; the level makes the decisions. Those tap no building and use no cards, so tune no level by its
// times.
class SimulatorService : public Living, public Startable {
public:
    SimulatorService();
    void Start() override { run(RunAndQuit()); }

private:
    Task<> RunAndQuit();
    Task<bool> RunGameSimulation();  // whether it came to its end
    Task<> WaitForNextLevel();
    Task<int64_t> RunSimulation();  // the ticks of one level, until it is complete or out of time
    int64_t NextStep(const std::vector<IDecisionPointTimeProvider*>& providers) const;
    void Report(const std::string& line) const;

    const SimulatorSettings& _settings;
    Inject<DeviceClock> _deviceClock;
    Inject<ProgramOptions> _options;
    Inject<TimeService> _timeService;
    FromLevel<Scope> _levelScope;
    FromLevel<ISimulatable> _level;
};
