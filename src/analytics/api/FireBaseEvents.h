#pragma once
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/scope.h"

class ICrashReport;
class ISecondCollector;
struct AdInfo;

// The game's way to the second collector and its crash reports. Until that is set up, events are dropped, and what is
// meant for the crash reports waits.
class FireBaseEvents : public Living, public Tickable {
public:
    FireBaseEvents();

    void FireFirebaseEvent(const std::string& eventName);
    void FireFirebaseAdEvent(const std::string& eventName, const AdInfo& ad);

    // For everybody, from the program's first moment on.
    static void LogBreadCrumb(std::string message);  // tickets to the support have it too
    static void LogException(std::string message);   // the game goes on
    static void LogFailure(std::string message, SourcePlace place = SourcePlace::here());  // the same, and in our log

    void Tick() override;

private:
    struct Entry {
        std::string Message;
        bool IsException = false;
    };
    static inline PerGame<std::vector<Entry>> _waiting;

    Inject<ISecondCollector> _collector;
    Inject<ICrashReport> _crashReport;
};
