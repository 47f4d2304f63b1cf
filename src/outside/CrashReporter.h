#pragma once
#include <string>

// Reports exceptions, with the breadcrumbs that led up to them. Game code should log both through FireBaseEvents.
class ICrashReporter {
public:
    virtual void SetUserId(const std::string& playerId) = 0;
    virtual void LogBreadCrumb(const std::string& text) = 0;
    virtual void LogException(const std::string& text) = 0;  // a non-fatal error

protected:
    ~ICrashReporter() = default;
};
