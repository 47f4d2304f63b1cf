#pragma once
#include "engine/base/scope.h"
#include "level/api/ISimulatable.h"

class BoxFactory;
class ConfigService;
class IPlayerDataService;
class IncomeGeneratorController;
class IncomeGeneratorFactory;
class LevelGridState;
class WorkerController;
class WorkerFactory;

// Lets the level play itself when the simulator asks for it, and says how that went.
class LevelSimulation : public Living, public ISimulatable {
public:
    void OnClockStarted() { _isReady = true; }
    // Whether the level may end, as it always does for a player. A simulation stays in the last one that it plays.
    bool OnLastGateOpened();
    bool IsAutomated() const { return _isAutomated; }

    bool SimulationComplete() const override { return _isComplete; }
    bool SimulationGoesOn() const override;
    Task<> InitSim() override;
    void SetAutomated(bool automated) override;
    void MakeSimulatedActions() override;
    std::string GetSimTimoutString() const override;
    std::string GetSimCompleteWithTimeString(int64_t ticks) const override;
    std::string GetSimCompleteWithRealtimeString(int64_t ticks) const override;

private:
    bool _isReady = false, _isAutomated = false, _isComplete = false;
    Inject<BoxFactory> _boxFactory;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<IncomeGeneratorController> _incomeGeneratorController;
    Inject<IncomeGeneratorFactory> _incomeGeneratorFactory;
    Inject<LevelGridState> _levelGridState;
    Inject<WorkerController> _workerController;
    Inject<WorkerFactory> _workerFactory;
};
