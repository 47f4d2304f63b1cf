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

// Settings for how the simulator advances time.
struct SimulatorSettings : AssetObject {
    // While the bot is idle, jump to just after the next obstacle breaks or the next building pays.
    bool SkipToNextDecisionPoint = false;
    float UpdateDeltaTimeMultiplier = 1;  // the shortest time step, in units of 1/60 s
    int UpdatesPerRefresh = 1;            // the maximum number of time steps per frame
    float MaxLevelPlayTimeHours = 24;
    bool LogRealtimeLevelSimulationDuration = false;
};

// Runs the auto-player through the levels at full speed, prints how long each would take a human player, and quits.
// Each action advances the clock by the time that a person needs for it, and idle time is fast-forwarded. The result is
// deterministic.
class SimulatorService : public LivingObject, public Startable {
public:
    SimulatorService();
    void Start() override { run(RunAndQuit()); }

private:
    Task<> RunAndQuit();
    Task<bool> RunGameSimulation();  // returns false if a level ran out of time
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
    const LevelSimulatorSettings& _levelSettings;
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
    std::string _gates;   // when the gates of this level were opened, as text
    bool _isPlaying = false;
    DateTime _begin;  // when the simulation began
    int _visit = 0;   // index of the current visit, from 0
};
