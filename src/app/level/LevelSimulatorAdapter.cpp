#include "app/level/LevelSimulatorAdapter.h"

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/text/DurationText.h"
#include "debug/autoplayer/LevelSimulatorSettings.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"

bool LevelSimulatorAdapter::OnLastGateOpened() {
    _isComplete = true;
    return !_isAutomated || SimulationGoesOn();
}

bool LevelSimulatorAdapter::SimulationGoesOn() const {
    const auto& settings = _configService->GetGlobalConfig<LevelSimulatorSettings>();
    return settings.PlayFullGame && _campaignProgress->CurrentMainLevelIndex() + 1 != settings.LastLevel &&
           !_campaignProgress->IsInLastLevel();
}

bool LevelSimulatorAdapter::StandsAtTheEnd() const {
    const GateInstance* gate = _gates->NextGate();
    return gate && _gateController->WhatIsMissing(gate->IdPos()).What == GateNeed::NextLevel;
}

// Waits until the level's clock runs. Welcome popups may still be open; the simulator closes them.
Task<> LevelSimulatorAdapter::InitSim() {
    co_await until([this] { return _isReady; });
}

std::string LevelSimulatorAdapter::GetSimTimoutString() const {
    return format("Level {} simulation timed out!", _campaignProgress->CurrentMainLevelId());
}

std::string LevelSimulatorAdapter::GetSimCompleteWithTimeString(int64_t ticks) const {
    return format("Level {} completed! Total play time: {}", _campaignProgress->CurrentMainLevelId(),
                  GetFormattedTimeFromTicks(ticks, TimeFormatOptions::None, INT32_MAX, false, true));
}

std::string LevelSimulatorAdapter::GetSimCompleteWithRealtimeString(int64_t ticks) const {
    return format("Level {} realtime simulation time: {}", _campaignProgress->CurrentMainLevelId(),
                  GetFormattedTimeFromTicks(ticks, TimeFormatOptions::None, INT32_MAX, false, true));
}
