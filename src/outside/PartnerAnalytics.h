#pragma once
#include "engine/base/task.h"
#include "engine/data/fields.h"

ENUM(DependencyStatus, Available, UnavailableOther)

// The partner that gets some of the events, takes the crash reports and serves the remote configuration. It keeps
// events only while it has consent, and begins without consent. Any call may throw.
class IPartnerAnalytics {
public:
    virtual Task<DependencyStatus> CheckAndFixDependencies() = 0;
    virtual std::string AppId() const = 0;
    virtual void SetReportUncaughtExceptionsAsFatal(bool isFatal) = 0;

    virtual void SetConsent(bool isGranted) = 0;  // sets the consent to store data for ads and for analytics
    virtual void ResetAnalyticsData() = 0;
    virtual void LogEvent(const std::string& name, Json parameters = Json::object()) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;

protected:
    ~IPartnerAnalytics() = default;
};

// Returns the parameters of an event about an advertisement.
Json AdRevenueParameters(std::string_view network, std::string_view unit, std::string_view format, double revenue);
