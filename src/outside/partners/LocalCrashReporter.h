#pragma once
#include <deque>

#include "engine/base/scope.h"
#include "outside/CrashReporter.h"

class PartnerMessageLog;
class SimulatedFaults;

// Writes exceptions to the PartnerMessageLog, with the most recent breadcrumbs. This class must not log errors: during
// startup, ErrorLogger would report them back to it.
class LocalCrashReporter : public LivingObject, public ICrashReporter {
public:
    void SetUserId(const std::string& playerId) override { _playerId = playerId; }
    void LogBreadCrumb(const std::string& text) override;
    void LogException(const std::string& text) override;

private:
    Inject<SimulatedFaults> _faults;
    Inject<PartnerMessageLog> _log;
    std::string _playerId;
    std::deque<std::string> _breadCrumbs;
};
