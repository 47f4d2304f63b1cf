#pragma once
#include <deque>

#include "engine/base/scope.h"
#include "outside/CrashReport.h"

class OutsideFaults;
class PartnerRecords;

// Hands each exception to the PartnerRecords, with the latest breadcrumbs. This class must not log errors, because
// logged errors are reported to it.
class LocalCrashReport : public Living, public ICrashReport {
public:
    void SetUserId(const std::string& playerId) override { _playerId = playerId; }
    void LogBreadCrumb(const std::string& text) override;
    void LogException(const std::string& text) override;

private:
    Inject<OutsideFaults> _faults;
    Inject<PartnerRecords> _records;
    std::string _playerId;
    std::deque<std::string> _breadCrumbs;
};
