#pragma once
#include <string>

// Records what went wrong, and what the player did before. Breadcrumbs and exceptions reach it through FireBaseEvents.
class ICrashReporter {
public:
    virtual void SetUserId(const std::string& playerId) = 0;
    virtual void LogBreadCrumb(const std::string& text) = 0;
    virtual void LogException(const std::string& text) = 0;  // an error after which the game goes on

protected:
    ~ICrashReporter() = default;
};
