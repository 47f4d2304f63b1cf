#include "debug/autoplayer/SimulatorService.h"

#include <algorithm>
#include <cstdio>

#include "core/config/ConfigService.h"
#include "core/save/SaveHolds.h"
#include "core/text/DurationText.h"
#include "core/time/TimeService.h"
#include "core/util/Random.h"
#include "debug/autoplayer/AutoPlayerProfile.h"
#include "debug/autoplayer/AutoPlayerService.h"
#include "debug/autoplayer/LevelSimulatorSettings.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/platform/events.h"
#include "engine/platform/options.h"
#include "level/api/GateMessages.h"
#include "level/api/IDecisionPointTimeProvider.h"
#include "level/api/ISimulatable.h"
#include "outside/DeviceClock.h"
#include "presentation/input/GameStateService.h"
#include "tutorial/FTUEService.h"

CONTENT(SimulatorSettings, SkipToNextDecisionPoint, UpdateDeltaTimeMultiplier, UpdatesPerRefresh, MaxLevelPlayTimeHours,
        LogRealtimeLevelSimulationDuration)
CONTENT(LevelSimulatorSettings, PlayFullGame, LastLevel, Profile)

static constexpr double LongestLevelStart = 60;     // seconds of the device
static constexpr double LongestInterruption = 300;  // seconds of frames

static std::string SimulatedTimeText(int64_t ticks) {
    return GetFormattedTimeFromTicks(ticks, TimeFormatOptions::ZeroedSequentialNumbersAreOkay, INT32_MAX, false, true);
}

SimulatorService::SimulatorService() : _settings(Inject<ConfigService>()->GetGlobalConfig<SimulatorSettings>()) {
    FTUEService::FTUEEnabled = false;  // nobody is there to follow it
    on([this](const GateOpenedEvent&) { _gates += (_gates.empty() ? "" : ", ") + SimulatedTimeText(_played); });
}

// The results are what the program was started for, so they are printed without --verbose too.
void SimulatorService::Report(const std::string& line) const {
    logInfo("{}", line);
    if (!_options->simulate || _options->verbose) return;
    std::puts(line.c_str());
    std::fflush(stdout);
}

Task<> SimulatorService::RunAndQuit() {
    bool isComplete = false;
    try {
        isComplete = co_await RunGameSimulation();
    } catch (const std::exception& error) {
        logException(error, "SimulatorService");
    }
    publish(QuitProgram{.status = isComplete ? 0 : 1});
}

Task<bool> SimulatorService::RunGameSimulation() {
    Report("Starting game simulation...");
    const int64_t realStart = _deviceClock->UtcTicks();
    co_await WaitForNextLevel();
    const FrozenClock frozen(*_timeService);  // also between levels, where the server would turn it back
    AutoPlayerService::PerformWaitsAndVisualFlair = false;
    publish(StartAutoPlayer{_configService->GetGlobalConfig<LevelSimulatorSettings>().Profile.get()});
    int64_t total = 0;
    while (true) {
        co_await RunSimulation();
        total += _played;
        if (!_level->SimulationComplete()) co_return false;
        if (!_level->SimulationGoesOn()) break;
        co_await WaitForNextLevel();
    }
    Report("Game completed! Total play time: " + SimulatedTimeText(total));
    if (_settings.LogRealtimeLevelSimulationDuration)
        Report("Game realtime simulation time: " + SimulatedTimeText(_deviceClock->UtcTicks() - realStart));
    co_return true;
}

Task<> SimulatorService::WaitForNextLevel() {
    const double limit = _deviceClock->Seconds() + LongestLevelStart;
    const auto isLate = [&] {
        if (_deviceClock->Seconds() > limit) throw Error("The level to simulate does not start");
        return false;
    };
    co_await until([&] { return (_level && !_level->SimulationComplete()) || isLate(); });
    const Task<> start = _level->InitSim();
    co_await until([&] { return start.done() || isLate(); });
}

// Each step lets the bot do one thing. What lies over the level takes no time from it, but frames.
Task<> SimulatorService::RunSimulation() {
    const SaveLock lock = SaveLock::Take();
    const auto noInterruption = _gameState->GetInteractionStateHolder();
    const auto providers = _levelScope->all<IDecisionPointTimeProvider>();
    const int64_t timeOut = SecondsToTicks(_settings.MaxLevelPlayTimeHours * 3600.0);
    const int64_t levelStart = _timeService->NowTicks(), realStart = _deviceClock->UtcTicks();
    _level->SetAutomated(true);
    GameRandom = Random(1);  // so that the luck of earlier levels and of the start does not reach this one
    _played = 0;
    _gates.clear();
    double lastFree = Game::current().time();
    for (int stepsLeft = _settings.UpdatesPerRefresh; _played < timeOut && !_level->SimulationComplete();) {
        const bool isFree = _gameState->CurrentGameState() == GameStateTypes::MainGameplay;
        const int64_t step = isFree ? std::min(NextStep(providers), timeOut - _played) : 0;
        _played += step;
        // Forced: an obstacle that waited for its batch would ask for the same jump again.
        _timeService->Update(step, levelStart + _played, true);
        const double now = Game::current().time();
        if (isFree) lastFree = now;
        if (now > lastFree + LongestInterruption) throw Error("The simulated player does not get back to the level");
        if (isFree && --stepsLeft > 0) continue;
        stepsLeft = _settings.UpdatesPerRefresh;
        const Random luck = *GameRandom;
        co_await nextFrame();
        GameRandom = luck;  // what frames draw for their looks differs from run to run
    }
    Report(_level->SimulationComplete() ? _level->GetSimCompleteWithTimeString(_played) : _level->GetSimTimoutString());
    if (!_gates.empty()) Report("Gates opened after " + _gates);
    if (_settings.LogRealtimeLevelSimulationDuration)
        Report(_level->GetSimCompleteWithRealtimeString(_deviceClock->UtcTicks() - realStart));
}

// While the bot finds something to do, it takes the shortest step for each deed.
int64_t SimulatorService::NextStep(const std::vector<IDecisionPointTimeProvider*>& providers) const {
    const int64_t shortest = std::max<int64_t>(1, SecondsToTicks(_settings.UpdateDeltaTimeMultiplier / 60.0));
    if (!_settings.SkipToNextDecisionPoint || !_autoPlayer->IsIdle()) return shortest;
    int64_t nearest = INT64_MAX;
    for (const auto* provider : providers) nearest = std::min(nearest, provider->GetTicksUntilNextDecisionPoint());
    return nearest > INT64_MAX - shortest ? shortest : shortest + std::max<int64_t>(nearest, 0);
}
