#pragma once
#include "engine/base/scope.h"
#include "engine/platform/options.h"
#include "outside/Analytics.h"
#include "outside/analytics/EventFile.h"

class DeviceClock;
class IOnlineServices;
class OutsideFaults;

// Stands in for the service that collects analytics. It writes a line for each event into the player's data folder. In
// OutsideFaults, an operation has the name of its function.
class LocalAnalytics : public Living, public IAnalytics {
public:
    static constexpr const char* File = "/analytics/events.jsonl";

    LocalAnalytics();

    void StartDataCollection() override;
    void StopDataCollection() override;
    void Flush() override;
    void RequestDataDeletion() override;
    void RecordEvent(std::string name, Json parameters) override;

private:
    Inject<OutsideFaults> _faults;
    Inject<DeviceClock> _clock;
    Inject<IOnlineServices> _onlineServices;
    EventFile _file{Inject<ProgramOptions>()->data + File};
    std::string _userId;
    bool _isCollecting = false;
};
