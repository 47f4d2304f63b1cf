#pragma once
#include <atomic>
#include <mutex>
#include <set>

#include "backend/client/ClientSettings.h"
#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IBackendClient;

// Writes events to the backend: those of the game and, where the settings want it, the errors of the log.
class BackendTelemetry : public LivingObject {
public:
    explicit BackendTelemetry(const LoggingSettings& settings) : _settings(settings) {}
    ~BackendTelemetry() override { end(); }

    std::string ProjectNamespace;
    bool PlayFabTelemetryEventLoggingDisabled = false;

    // Without `customNamespace`, the event gets the project's namespace. Throws when the connection breaks.
    Task<> WriteTelemetryEvent(Json eventData, std::string eventName, std::string customNamespace = "");

    void StartErrorReports();
    void ForgetSentErrors() { _existingErrors.clear(); }  // until this is called, each error is reported only once
    static std::vector<std::string> CompressStackTrace(std::string_view stackTrace, int maxLength, int maxLines);

private:
    struct LoggedError {
        std::string Message, StackTrace;
        LogLevel Level;
    };
    void Hear(const LogEntry& entry);  // may be called on any thread
    void ReportWhatWasHeard();
    Task<> SendPlayFabErrorTelemetryEvent(LoggedError error);

    const LoggingSettings& _settings;
    Inject<IBackendClient> _client;
    std::set<size_t> _existingErrors;
    std::mutex _heardMutex;
    std::vector<LoggedError> _heard;
    std::atomic<bool> _hasHeard = false;
    std::optional<LogListener> _listener;
};
