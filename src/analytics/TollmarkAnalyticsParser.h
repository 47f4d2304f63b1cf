#pragma once
#include "analytics/api/UpdateAdjustDetailsEvent.h"
#include "analytics/parameters/DeviceParameters.h"
#include "analytics/parameters/FPSTracker.h"
#include "analytics/parameters/PlayerParameters.h"
#include "analytics/parameters/StageParameters.h"
#include "engine/base/task.h"

class CampaignProgress;
class IPlayerDataService;

// Parameters that many events have. Each value is named like its key; those that begin with a capital stand for several
// parameters.
ENUM(SharedParameter, saveGameID, playfabID, internalExclusionFlag, stageNumber, stageStatus, stageParameters,
     stageSummary, modifierParameters, playerWallet, abTestCohortParameters, playerCohortParameters,
     playerProgressionSummary, parallelProgressionStatus, parallelProgressionSummary, parallelProgressionParameters,
     consumableWallet, deviceSpec, Identity, Cohorts, Parallel, NodeSurroundings)

// Builds events from what the reporters (in handlers/) tell of a message, and from the state of the game. It also
// gives events their default parameters, and reports the device once.
class TollmarkAnalyticsParser : public LivingObject {
public:
    // Either a shared parameter, or a key with its value.
    struct Parameter {
        Parameter(SharedParameter shared) : Shared(shared) {}
        Parameter(const char* key, Json value) : Key(key), Value(std::move(value)) {}
        SharedParameter Shared{};
        const char* Key = nullptr;
        mutable Json Value;  // mutable, as it is moved into the event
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
