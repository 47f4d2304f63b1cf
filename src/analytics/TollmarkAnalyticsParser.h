#pragma once
#include "analytics/api/UpdateAdjustDetailsEvent.h"
#include "analytics/parameters/DeviceParameters.h"
#include "analytics/parameters/FPSTracker.h"
#include "analytics/parameters/PlayerParameters.h"
#include "analytics/parameters/StageParameters.h"
#include "engine/base/task.h"

class CampaignProgress;
class IPlayerDataService;

// Parameters shared by many events. The names are JSON keys, except that a capitalised name stands for a group of
// parameters.
ENUM(SharedParameter, saveGameID, playfabID, internalExclusionFlag, stageNumber, stageStatus, stageParameters,
     stageSummary, modifierParameters, playerWallet, abTestCohortParameters, playerCohortParameters,
     playerProgressionSummary, parallelProgressionStatus, parallelProgressionSummary, parallelProgressionParameters,
     consumableWallet, deviceSpec, Identity, Cohorts, Parallel, NodeSurroundings)

// Builds analytics events from the game's state and from the parameters that the reporters pass in (see handlers/).
// Also adds the default parameters to events, and reports the device's specs at startup.
class TollmarkAnalyticsParser : public LivingObject {
public:
    // Either a shared parameter or a key-value pair.
    struct Parameter {
        Parameter(SharedParameter shared) : Shared(shared) {}
        Parameter(const char* key, Json value) : Key(key), Value(std::move(value)) {}
        SharedParameter Shared{};
        const char* Key = nullptr;
        mutable Json Value;  // mutable, so that Send can move it out of the initialiser list
    };

    TollmarkAnalyticsParser();

    // Publishes an event: Send("offerEvent", {{"productParameters", product}, playerWallet, Identity});
    void Send(const char* eventName, std::initializer_list<Parameter> parameters) const;

    StageParameters Stage;

private:
    void Add(Json& event, SharedParameter parameter) const;
    Json ValueOf(SharedParameter parameter) const;
    void OnFillDefaultParameters(const std::string& eventName, Json& parameters);
    Task<> WaitToSendDeviceSpecs();

    Inject<class TollmarkAnalyticsService> _sink;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<RemoteConfigService> _remoteConfigService;
    PlayerParameters _player;
    DeviceParameters _device;
    FPSTracker _frames;
    bool _blockPerformanceTracking = false;
    UpdateAdjustDetailsEvent _adjustDetails;
};
