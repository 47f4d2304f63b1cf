#include "outside/analytics/LocalAnalytics.h"

#include "engine/platform/events.h"
#include "outside/DeviceClock.h"
#include "outside/SimulatedFaults.h"
#include "outside/TrackingIds.h"

LocalAnalytics::LocalAnalytics() {
    on([this](const ProgramPaused&) { _file.Flush(); });
}

void LocalAnalytics::StartDataCollection() {
    if (!_faults->Works("StartDataCollection")) return;
    _userId = _trackingIds->AnalyticsUserId();
    _isCollecting = true;
}

void LocalAnalytics::StopDataCollection() {
    if (_faults->Works("StopDataCollection")) _isCollecting = false;
}

void LocalAnalytics::Flush() {
    if (_faults->Works("Flush")) _file.Flush();
}

void LocalAnalytics::RequestDataDeletion() {
    if (!_faults->Works("RequestDataDeletion")) return;
    _isCollecting = false;
    _file.Erase();
}

void LocalAnalytics::RecordEvent(std::string name, Json parameters) {
    if (!_faults->Works("RecordEvent") || !_isCollecting) return;
    Json line;
    line.set("name", name);
    line.set("ticks", _clock->UtcTicks());
    line.set("user", _userId);
    line.set("parameters", std::move(parameters));
    _file.Append(std::move(line));
}
