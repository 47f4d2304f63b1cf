#pragma once
#include "engine/base/scope.h"
#include "level/api/ISimulatable.h"

class CampaignProgress;
class ConfigService;
class GateController;
class GateFactory;

// Tells the simulator whether the level is complete, and gives it the texts for its report.
class LevelSimulatorAdapter : public LivingObject, public ISimulatable {
public:
    void OnClockStarted() { _isReady = true; }
    // Tells whether the last gate ends the level. For a player it always does; a simulation stays in the last level
    // that it plays.
    bool OnLastGateOpened();

    bool SimulationComplete() const override { return _isComplete || StandsAtTheEnd(); }
    bool SimulationGoesOn() const override;
    Task<> InitSim() override;
    void SetAutomated(bool automated) override { _isAutomated = automated; }
    std::string GetSimTimoutString() const override;
    std::string GetSimCompleteWithTimeString(int64_t ticks) const override;
    std::string GetSimCompleteWithRealtimeString(int64_t ticks) const override;

private:
    bool StandsAtTheEnd() const;  // Tells whether only the campaign's last gate is left, which never opens.

    bool _isReady = false, _isAutomated = false, _isComplete = false;
    Inject<ConfigService> _configService;
    Inject<GateController> _gateController;
    Inject<GateFactory> _gates;
    Inject<CampaignProgress> _campaignProgress;
};
