#include "app/level/LevelSimulation.h"

#include "core/config/ConfigService.h"
#include "core/save/PlayerLevels.h"
#include "core/text/DurationText.h"
#include "debug/autoplayer/LevelSimulatorSettings.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"

bool LevelSimulation::OnLastGateOpened() {
    _isComplete = true;
    return !_isAutomated || SimulationGoesOn();
}

bool LevelSimulation::SimulationGoesOn() const {
    const auto& settings = _configService->GetGlobalConfig<LevelSimulatorSettings>();
    return settings.PlayFullGame && _playerLevels->CurrentMainLevelIndex() + 1 != settings.LastLevel &&
           !_playerLevels->IsInLastLevel();
}

bool LevelSimulation::StandsAtTheEnd() const {
    const GateInstance* gate = _gates->NextGate();
    return gate && _gateController->WhatIsMissing(gate->IdPos()).What == GateNeed::NextLevel;
}

// Waits until the level's clock has started. The popups that greet the player may still be open: the simulator closes
// them.
Task<> LevelSimulation::InitSim() {
    co_await until([this] { return _isReady; });
}

std::string LevelSimulation::GetSimTimoutString() const {
    return format("Level {} simulation timed out!", _playerLevels->CurrentMainLevelId());
}

std::string LevelSimulation::GetSimCompleteWithTimeString(int64_t ticks) const {
    return format("Level {} completed! Total play time: {}", _playerLevels->CurrentMainLevelId(),
                  GetFormattedTimeFromTicks(ticks, TimeFormatOptions::None, INT32_MAX, false, true));
}

std::string LevelSimulation::GetSimCompleteWithRealtimeString(int64_t ticks) const {
    return format("Level {} realtime simulation time: {}", _playerLevels->CurrentMainLevelId(),
                  GetFormattedTimeFromTicks(ticks, TimeFormatOptions::None, INT32_MAX, false, true));
}
