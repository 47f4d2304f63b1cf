#pragma once
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/scope.h"

class ICrashReporter;
class IPartnerAnalytics;
struct AdInfo;

// Sends events to Firebase, and breadcrumbs and exceptions to its crash reporter. Until Firebase is set up, events are
// dropped, but breadcrumbs and exceptions are queued.
class FireBaseEvents : public LivingObject, public Tickable {
public:
    FireBaseEvents();

    void FireFirebaseEvent(const std::string& eventName);
    void FireFirebaseAdEvent(const std::string& eventName, const AdInfo& ad);

    // These functions can be called at any time, even before this service is created.
    static void LogBreadCrumb(std::string message);  // added to crash reports and support tickets
    static void LogException(std::string message);   // reports a non-fatal error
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
