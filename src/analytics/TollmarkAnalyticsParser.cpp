#include "analytics/TollmarkAnalyticsParser.h"

#include "analytics/TollmarkAnalyticsService.h"
#include "analytics/api/PerformanceMessages.h"
#include "backend/client/ServerService.h"
#include "backend/cohorting/CohortingService.h"
#include "backend/remoteconfig/RemoteConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/time/ITimeService.h"

TollmarkAnalyticsParser::TollmarkAnalyticsParser() {
    on([this](const ResumePerformanceTrackingEvent&) { _blockPerformanceTracking = false; });
    on([this](const PausePerformanceTrackingEvent&) { _blockPerformanceTracking = true; });
    on([this](const UpdateAdjustDetailsEvent& details) { _adjustDetails = details; });
    on(Inject<ITimeService>()->OnUpdate,
       [this] { _frames.UpdateFrameTiming(float(Game::current().frameTime()), float(Game::current().timeScale)); });
    on(_sink->OnFillDefaultParameters, &TollmarkAnalyticsParser::OnFillDefaultParameters);
    run(WaitToSendDeviceSpecs());
}

void TollmarkAnalyticsParser::Send(const char* eventName, std::initializer_list<Parameter> parameters) const {
    AnalyticEvent event{eventName, Json::object()};
    for (const Parameter& parameter : parameters) {
        if (parameter.Key)
            event.AnalyticParams.set(parameter.Key, std::move(parameter.Value));
        else
            Add(event.AnalyticParams, parameter.Shared);
    }
    publish(event);
}

void TollmarkAnalyticsParser::Add(Json& event, SharedParameter parameter) const {
    using enum SharedParameter;
    const auto add = [&](std::initializer_list<SharedParameter> all) {
        for (const SharedParameter each : all) event.set(enumName(each), ValueOf(each));
    };
    switch (parameter) {
        case Identity: return add({saveGameID, playfabID, internalExclusionFlag});
        case Cohorts: return add({abTestCohortParameters, playerCohortParameters});
        case Parallel:
            return add({parallelProgressionStatus, parallelProgressionSummary, parallelProgressionParameters});
        case NodeSurroundings:
            for (const SharedParameter each :
                 {stageNumber, stageStatus, stageParameters, stageSummary, modifierParameters, Identity, playerWallet,
                  Cohorts, playerProgressionSummary, Parallel, consumableWallet})
                Add(event, each);
            return;
        default: return add({parameter});
    }
}

Json TollmarkAnalyticsParser::ValueOf(SharedParameter parameter) const {
    using enum SharedParameter;
    switch (parameter) {
        case saveGameID: return _playerDataService->GetPlayerId();
        case playfabID: return ServerService::HasUser() ? ServerService::User().UserData.UserTitleId : "N/A";
        case internalExclusionFlag: return 0;
        case stageNumber: return _campaignProgress->CurrentLevelIndex() + 1;
        case stageStatus: return "INPROGRESS";
        case stageParameters: return Stage.GetStageParameters();
        case stageSummary: return Stage.GetStageSummary();
        case modifierParameters: return Json::object();
        case playerWallet: return _player.GetPlayerWalletParams();
        case abTestCohortParameters: return toJson(*RemoteConfigService::AllSplitTestsActive);
        case playerCohortParameters: return toJson(*CohortingService::CohortingProfiles);
        case playerProgressionSummary: return _player.GetPlayerProgressionSummary();
        case parallelProgressionStatus: return Stage.GetParallelProgressionStatus();
        case parallelProgressionSummary: return Stage.GetParallelProgressionSummary();
        case parallelProgressionParameters: return Stage.GetParallelProgressionParameters();
        case consumableWallet: return _player.GetConsumableWallet();
        case deviceSpec: return _device.GetDeviceSpecParameters();
        case Identity:
        case Cohorts:
        case Parallel:
        case NodeSurroundings: break;
    }
    return nullptr;
}

void TollmarkAnalyticsParser::OnFillDefaultParameters(const std::string&, Json& parameters) {
    if (_blockPerformanceTracking) return;
    parameters.set("batteryTrack", _device.GetBatteryAnalytics());
    parameters.set("memoryTrack", _device.GetMemoryFootprintParameters());
    parameters.set("sessionTrack", _player.GetSessionParameters());
    parameters.set("frameTrack", DeviceParameters::GetFPSAnalytics(_frames));
    parameters.set("adjustID", _adjustDetails.AdjustID.empty() ? "NULL" : _adjustDetails.AdjustID);
    if (!_adjustDetails.Attribution) return;
    parameters.set("adjustCampaign", _adjustDetails.Attribution->Campaign);
    parameters.set("adjustCreative", _adjustDetails.Attribution->Creative);
}

Task<> TollmarkAnalyticsParser::WaitToSendDeviceSpecs() {
    co_await until([this] { return _remoteConfigService->RemoteConfigInitalized; });
    if (_sink->IsAbleToSendAnalytics()) Send("clientDeviceSpecs", {SharedParameter::deviceSpec});
}
