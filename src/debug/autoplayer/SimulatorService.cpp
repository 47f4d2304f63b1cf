#include "debug/autoplayer/SimulatorService.h"

#include <algorithm>
#include <cstdio>

#include "core/config/ConfigService.h"
#include "core/save/SaveHolds.h"
#include "core/text/DurationText.h"
#include "core/time/TimeService.h"
#include "core/util/Random.h"
#include "debug/autoplayer/AutoPlayerPopupCloser.h"
#include "debug/autoplayer/AutoPlayerProfile.h"
#include "debug/autoplayer/AutoPlayerService.h"
#include "debug/autoplayer/LevelSimulatorSettings.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "engine/platform/events.h"
#include "engine/platform/frame_pace.h"
#include "engine/platform/options.h"
#include "level/api/GateMessages.h"
#include "level/api/IDecisionPointTimeProvider.h"
#include "level/api/ISimulatable.h"
#include "outside/DeviceClock.h"
#include "presentation/input/GameStateService.h"
#include "tutorial/FTUEService.h"

CONTENT(SimulatorSettings, SkipToNextDecisionPoint, UpdateDeltaTimeMultiplier, UpdatesPerRefresh, MaxLevelPlayTimeHours,
        LogRealtimeLevelSimulationDuration)
CONTENT(LevelSimulatorSettings, PlayFullGame, LastLevel, Profile, HoursOfVisits, MinutesOfVisit)

void LevelSimulatorSettings::Loaded(const Json& json, FieldReader& reader) {
    if (!HoursOfVisits.empty()) return;
    reader.error(json["HoursOfVisits"], "HoursOfVisits has no hour; the player comes at noon");
    HoursOfVisits = {12};
}

static constexpr double LongestLevelStart = 60;     // real seconds
static constexpr double LongestInterruption = 300;  // seconds of Game::time()
static constexpr double ShortestAbsence = 15;       // minutes; after a shorter one, the level would not be reloaded

static std::string SimulatedTimeText(int64_t ticks) {
    return GetFormattedTimeFromTicks(ticks, TimeFormatOptions::ZeroedSequentialNumbersAreOkay, INT32_MAX, false, true);
}

SimulatorService::SimulatorService()
    : _settings(Inject<ConfigService>()->GetGlobalConfig<SimulatorSettings>()),
      _levelSettings(Inject<ConfigService>()->GetGlobalConfig<LevelSimulatorSettings>()) {
    FTUEService::FTUEEnabled = false;  // there is no player to follow the tutorial
    // Ignore gates that were open in the save: they publish this event again while the level loads.
    on([this](const GateOpenedEvent&) {
        if (_isPlaying) _gates += (_gates.empty() ? "" : ", ") + SimulatedTimeText(_played);
    });
}

// Logs a result. With --simulate, it is printed even without --verbose.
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
    const double realStart = secondsSinceBoot();
    co_await WaitForNextLevel();
    AutoPlayerService::PerformWaitsAndVisualFlair = false;
    publish(StartAutoPlayer{_levelSettings.Profile.get()});
    _begin = _timeService->Now();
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
        Report("Game realtime simulation time: " + SimulatedTimeText(SecondsToTicks(secondsSinceBoot() - realStart)));
    co_return true;
}

Task<> SimulatorService::WaitForNextLevel() {
    const double limit = secondsSinceBoot() + LongestLevelStart;
    const auto isLate = [&] {
        if (secondsSinceBoot() > limit) throw Error("The level to simulate does not start");
        return false;
    };
    co_await until([&] { return (_level && !_level->SimulationComplete()) || isLate(); });
    const Task<> start = _level->InitSim();
    co_await until([&] { return start.done() || isLate(); });
}

Task<> SimulatorService::RunSimulation() {
    const double realStart = secondsSinceBoot();
    const int64_t timeOut = SecondsToTicks(_settings.MaxLevelPlayTimeHours * 3600.0);
    // Reseed for each level, so that its random numbers do not depend on previous levels.
    GameRandom = Random(Random::ChosenSeed().value_or(1));
    _played = 0;
    _gates.clear();
    while (true) {
        if (IsVisitOver()) co_await StayAway();
        co_await Play(timeOut);
        if (_level->SimulationComplete() || _played >= timeOut) break;
    }
    Report(_level->SimulationComplete() ? _level->GetSimCompleteWithTimeString(_played) : _level->GetSimTimoutString());
    if (_options->visits) {
        const int perDay = int(_levelSettings.HoursOfVisits.size());
        Report(format("It ends on day {}, in visit {}", _visit / perDay + 1, _visit % perDay + 1));
    }
    if (!_gates.empty()) Report("Gates opened after " + _gates);
    if (_settings.LogRealtimeLevelSimulationDuration)
        Report(_level->GetSimCompleteWithRealtimeString(SecondsToTicks(secondsSinceBoot() - realStart)));
}

// Plays until the level is complete, the time limit is reached or the visit is over.
Task<> SimulatorService::Play(int64_t timeOut) {
    const SaveLock lock = SaveLock::Take();
    const ClockHold hold(*_timeService);
    const ScopedFlag playing(_isPlaying);
    co_await until([this] { return _popupCloser->ClearWay(); });  // time spent on popups at the start is not counted
    const auto providers = _levelScope->all<IDecisionPointTimeProvider>();
    _level->SetAutomated(true);
    double lastFree = Game::current().time();
    for (int stepsLeft = _settings.UpdatesPerRefresh; _played < timeOut && !_level->SimulationComplete();) {
        // While a screen covers the level or the bot is acting, time advances frame by frame, and the visit does not
        // end.
        const bool isFree = _gameState->CurrentGameState() == GameStateTypes::MainGameplay && !_autoPlayer->IsActing();
        if (isFree && IsVisitOver()) co_return;
        const int64_t step =
            isFree ? std::min(NextStep(providers), timeOut - _played) : SecondsToTicks(Game::current().frameTime());
        _played += step;
        {
            // Passing `true` to Update calls all batched callbacks in this step. Otherwise, the obstacles might not be
            // updated, and would request the same time jump again.
            std::optional<GameStateInteractionHolder> busy;
            if (!_autoPlayer->IsIdle()) busy = _gameState->GetInteractionStateHolder();
            _timeService->Update(step, _timeService->NowTicks() + step, true);
        }
        const double now = Game::current().time();
        if (isFree) lastFree = now;
        if (now > lastFree + LongestInterruption) throw Error("The simulated player does not get back to the level");
        if (isFree && --stepsLeft > 0) continue;
        stepsLeft = _settings.UpdatesPerRefresh;
        LetDeviceFollow();
        co_await nextFrame();
    }
}

// Returns the next time step in ticks. While the bot has something to do, it is the time that a human player needs for
// the action. While the bot is idle, the step can skip to the next decision point: when an obstacle breaks or a
// building pays.
int64_t SimulatorService::NextStep(const std::vector<IDecisionPointTimeProvider*>& providers) const {
    const int64_t shortest = std::max<int64_t>(1, SecondsToTicks(_settings.UpdateDeltaTimeMultiplier / 60.0));
    if (!_autoPlayer->IsIdle()) return std::max(shortest, SecondsToTicks(_autoPlayer->SecondsOfDeed()));
    if (!_settings.SkipToNextDecisionPoint) return shortest;
    int64_t nearest = INT64_MAX;
    for (const auto* provider : providers) nearest = std::min(nearest, provider->GetTicksUntilNextDecisionPoint());
    return nearest > INT64_MAX - shortest ? shortest : shortest + std::max<int64_t>(nearest, 0);
}

// Advances the device clock to the game's time, minus one frame, which the next frame adds automatically.
void SimulatorService::LetDeviceFollow() {
    const double behind = TicksToSeconds(_timeService->NowTicks() - _deviceClock->UtcTicks());
    _deviceClock->Pass(std::max(behind - Game::current().frameTime(), 0.0));
}

// Returns the start time of a visit. Visit 0 is the first one on the day on which the simulation started.
DateTime SimulatorService::BeginOfVisit(int number) const {
    const int perDay = int(_levelSettings.HoursOfVisits.size());
    const DateTime midnight = _begin - _begin.TimeOfDay();
    return midnight +
           TimeSpan::FromHours(24.0 * (number / perDay) + _levelSettings.HoursOfVisits[size_t(number % perDay)]);
}

bool SimulatorService::IsVisitOver() const {
    return _options->visits &&
           _timeService->Now() > BeginOfVisit(_visit) + TimeSpan::FromMinutes(_levelSettings.MinutesOfVisit);
}

// Simulates a player who minimises the window until the next visit. The level is then reloaded. Skips visits that have
// passed or would come too soon, because the simulation may begin at any time of the day.
Task<> SimulatorService::StayAway() {
    co_await nextFrame();
    publish(ProgramPaused{true});
    do ++_visit;
    while (BeginOfVisit(_visit) < _timeService->Now() + TimeSpan::FromMinutes(ShortestAbsence));
    _deviceClock->Pass((BeginOfVisit(_visit) - _timeService->Now()).TotalSeconds());
    publish(ProgramPaused{false});
    co_await until([this] { return !_level; });
    co_await WaitForNextLevel();
}
