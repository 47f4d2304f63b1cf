#pragma once
#include "engine/base/scope.h"
#include "engine/platform/options.h"
#include "outside/Analytics.h"
#include "outside/analytics/EventLogFile.h"

class DeviceClock;
class ITrackingIds;
class SimulatedFaults;

// Stands in for the analytics service. Writes events as JSON lines to a file in the data folder. The operation names in
// SimulatedFaults match the function names.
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
