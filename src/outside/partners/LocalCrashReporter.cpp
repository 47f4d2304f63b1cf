#include "outside/partners/LocalCrashReporter.h"

#include "engine/base/log.h"
#include "outside/SimulatedFaults.h"
#include "outside/partners/PartnerMessageLog.h"

void LocalCrashReporter::LogBreadCrumb(const std::string& text) {
    constexpr size_t mostBreadCrumbs = 30;
    if (!_faults->Works("LogBreadCrumb")) return;
    logInfo("{}", text);
    _breadCrumbs.push_back(text);
    if (_breadCrumbs.size() > mostBreadCrumbs) _breadCrumbs.pop_front();
}

void LocalCrashReporter::LogException(const std::string& text) {
    if (!_faults->Works("LogException")) return;
    logInfo("Crash report: {}", text);
    Json report;
    report.set("message", text);
    Json& way = report.set("breadcrumbs", Json::list());
    for (const std::string& crumb : _breadCrumbs) way.add(crumb);
    _log->Write("crashes", "exception", std::move(report), {{"user", _playerId}});
}
