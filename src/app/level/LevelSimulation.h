#pragma once
#include "engine/base/scope.h"
#include "level/api/ISimulatable.h"

class ConfigService;
class GateController;
class GateFactory;
class PlayerLevels;

// Tells the simulator how far the level is, and how that went.
class LevelSimulation : public Living, public ISimulatable {
public:
    void OnClockStarted() { _isReady = true; }
    // Whether the level may end, as it always does for a player. A simulation stays in the last one that it plays.
    bool OnLastGateOpened();

    bool SimulationComplete() const override { return _isComplete || StandsAtTheEnd(); }
    bool SimulationGoesOn() const override;
    Task<> InitSim() override;
    void SetAutomated(bool automated) override { _isAutomated = automated; }
    std::string GetSimTimoutString() const override;
    std::string GetSimCompleteWithTimeString(int64_t ticks) const override;
    std::string GetSimCompleteWithRealtimeString(int64_t ticks) const override;

private:
    bool StandsAtTheEnd() const;  // of the campaign, whose last gate nobody opens

    bool _isReady = false, _isAutomated = false, _isComplete = false;
    Inject<ConfigService> _configService;
    Inject<GateController> _gateController;
    Inject<GateFactory> _gates;
    Inject<PlayerLevels> _playerLevels;
};
