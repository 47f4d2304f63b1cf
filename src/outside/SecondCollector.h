#pragma once
#include "engine/base/task.h"
#include "engine/data/fields.h"

ENUM(DependencyStatus, Available, UnavailableOther)

// The partner that also takes the crash reports and serves the remote configuration. It keeps events only while it has
// consent, and begins without. Any call may throw.
class ISecondCollector {
public:
    virtual Task<DependencyStatus> CheckAndFixDependencies() = 0;
    virtual std::string AppId() const = 0;
    virtual void SetReportUncaughtExceptionsAsFatal(bool isFatal) = 0;

    virtual void SetConsent(bool isGranted) = 0;  // to the storage for ads and for analytics alike
    virtual void ResetAnalyticsData() = 0;
    virtual void LogEvent(const std::string& name, Json parameters = Json::object()) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;

protected:
    ~ISecondCollector() = default;
};

// The parameters of an event about an advertisement.
Json AdRevenueParameters(std::string_view network, std::string_view unit, std::string_view format, double revenue);
