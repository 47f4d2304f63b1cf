#pragma once
#include "engine/base/scope.h"
#include "engine/platform/options.h"
#include "outside/Analytics.h"
#include "outside/analytics/EventLogFile.h"

class DeviceClock;
class ITrackingIds;
class SimulatedFaults;

// Stands in for the service that collects analytics. It writes a line for each event into the player's data folder. In
// SimulatedFaults, an operation has the name of its function.
class LocalAnalytics : public LivingObject, public IAnalytics {
public:
    static constexpr const char* File = "/analytics/events.jsonl";

    LocalAnalytics();

    void StartDataCollection() override;
    void StopDataCollection() override;
    void Flush() override;
    void RequestDataDeletion() override;
    void RecordEvent(std::string name, Json parameters) override;

private:
    Inject<SimulatedFaults> _faults;
    Inject<DeviceClock> _clock;
    Inject<ITrackingIds> _trackingIds;
    EventLogFile _file{Inject<ProgramOptions>()->data + File};
    std::string _userId;
    bool _isCollecting = false;
};
