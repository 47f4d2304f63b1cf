#pragma once
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/scope.h"

class ICrashReporter;
class IPartnerAnalytics;
struct AdInfo;

// Passes events to the partner's analytics, and breadcrumbs and exceptions to its crash reports. Until the partner is
// set up, events are dropped, while breadcrumbs and exceptions wait.
class FireBaseEvents : public LivingObject, public Tickable {
public:
    FireBaseEvents();

    void FireFirebaseEvent(const std::string& eventName);
    void FireFirebaseAdEvent(const std::string& eventName, const AdInfo& ad);

    // Anybody can call these, from the program's first moment on.
    static void LogBreadCrumb(std::string message);  // added to crash reports and to reports to the support
    static void LogException(std::string message);   // reports an error that does not end the game
    // Reports and logs an error.
    static void LogFailure(std::string message, SourceLocation location = SourceLocation::here());

    void Tick() override;

private:
    struct Entry {
        std::string Message;
        bool IsException = false;
    };
    static inline PerGame<std::vector<Entry>> _waiting;

    Inject<IPartnerAnalytics> _partnerAnalytics;
    Inject<ICrashReporter> _crashReporter;
};
