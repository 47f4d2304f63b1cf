#pragma once
#include "engine/base/task.h"
#include "engine/data/fields.h"

ENUM(DependencyStatus, Available, UnavailableOther)

// A third-party service for analytics and crash reports. Stores events only with consent, which is off by default. Any
// call may throw.
class IPartnerAnalytics {
public:
    virtual Task<DependencyStatus> CheckAndFixDependencies() = 0;
    virtual std::string AppId() const = 0;
    virtual void SetReportUncaughtExceptionsAsFatal(bool isFatal) = 0;

    virtual void SetConsent(bool isGranted) = 0;  // consent to store analytics and ad data
    virtual void ResetAnalyticsData() = 0;
    virtual void LogEvent(const std::string& name, Json parameters = Json::object()) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;

protected:
    ~IPartnerAnalytics() = default;
};

// Returns the event parameters that describe an ad and its revenue.
Json AdRevenueParameters(std::string_view network, std::string_view unit, std::string_view format, double revenue);
