#pragma once
#include "engine/base/scope.h"
#include "level/api/ISimulatable.h"

class CampaignProgress;
class ConfigService;
class GateController;
class GateFactory;

// Connects the level to the simulator, which plays levels automatically and reports how long they take.
class LevelSimulatorAdapter : public LivingObject, public ISimulatable {
public:
    void OnClockStarted() { _isReady = true; }
    // Tells the simulator that the level is complete, and returns whether the game moves on. It always does for a
    // player, but a simulation stays in the last level that it plays.
    bool OnLastGateOpened();

    bool SimulationComplete() const override { return _isComplete || StandsAtTheEnd(); }
    bool SimulationGoesOn() const override;
    Task<> InitSim() override;
    void SetAutomated(bool automated) override { _isAutomated = automated; }
    std::string GetSimTimoutString() const override;
    std::string GetSimCompleteWithTimeString(int64_t ticks) const override;
    std::string GetSimCompleteWithRealtimeString(int64_t ticks) const override;

private:
    bool StandsAtTheEnd() const;  // whether only the campaign's last gate is left, which never opens

    bool _isReady = false, _isAutomated = false, _isComplete = false;
    Inject<ConfigService> _configService;
    Inject<GateController> _gateController;
    Inject<GateFactory> _gates;
    Inject<CampaignProgress> _campaignProgress;
};
