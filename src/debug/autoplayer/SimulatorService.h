#pragma once
#include <string>

#include "core/application/InjectFromLevel.h"
#include "core/time/DateTime.h"
#include "engine/base/task.h"
#include "engine/data/content.h"

class AutoPlayerPopupCloser;
class AutoPlayerService;
class ConfigService;
class DeviceClock;
class GameStateService;
class IDecisionPointTimeProvider;
class ISimulatable;
class TimeService;
struct LevelSimulatorSettings;
struct ProgramOptions;

// Says how the simulator moves the clock.
struct SimulatorSettings : AssetObject {
    // Lets the clock jump to just after the next obstacle breaks or building pays.
    bool SkipToNextDecisionPoint = false;
    float UpdateDeltaTimeMultiplier = 1;  // the shortest step, in sixtieths of a second
    int UpdatesPerRefresh = 1;            // how many steps the clock makes between two frames
    float MaxLevelPlayTimeHours = 24;
    bool LogRealtimeLevelSimulationDuration = false;
};

// Lets the auto-player play level after level as fast as the machine can, prints how long each takes a person, and ends
// the program. It only drives the clock: each deed takes as long as a finger needs for it, and while there is nothing
// to do, time passes at once. As long as the game does not change, each run prints the same times.
class SimulatorService : public LivingObject, public Startable {
public:
    SimulatorService();
    void Start() override { run(RunAndQuit()); }

private:
    Task<> RunAndQuit();
    Task<bool> RunGameSimulation();  // returns whether the simulation came to its end
    Task<> WaitForNextLevel();
    Task<> RunSimulation();  // plays one level, until it is complete or out of time
    Task<> Play(int64_t timeOut);
    int64_t NextStep(const std::vector<IDecisionPointTimeProvider*>& providers) const;
    void LetDeviceFollow();
    DateTime BeginOfVisit(int number) const;
    bool IsVisitOver() const;
    Task<> StayAway();  // leaves the game until the next visit
    void Report(const std::string& line) const;

    const SimulatorSettings& _settings;
    const LevelSimulatorSettings& _way;
    Inject<AutoPlayerService> _autoPlayer;
    Inject<AutoPlayerPopupCloser> _popupCloser;
    Inject<ConfigService> _configService;
    Inject<DeviceClock> _deviceClock;
    Inject<GameStateService> _gameState;
    Inject<ProgramOptions> _options;
    Inject<TimeService> _timeService;
    InjectFromLevel<Scope> _levelScope;
    InjectFromLevel<ISimulatable> _level;
    int64_t _played = 0;  // how long this level has been played, in ticks
    std::string _gates;   // the times at which the gates of this level have opened
    bool _isPlaying = false;
    DateTime _begin;  // when the simulation began
    int _visit = 0;   // the number of the present visit, from 0
};
