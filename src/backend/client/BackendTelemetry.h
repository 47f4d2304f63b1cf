#pragma once
#include <atomic>
#include <mutex>
#include <set>

#include "backend/client/ClientSettings.h"
#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IBackendClient;

// Sends telemetry events to the backend and, if enabled in the settings, logged errors.
class BackendTelemetry : public LivingObject {
public:
    explicit BackendTelemetry(const LoggingSettings& settings) : _settings(settings) {}
    ~BackendTelemetry() override { end(); }

    std::string ProjectNamespace;
    bool PlayFabTelemetryEventLoggingDisabled = false;

    // If `customNamespace` is empty, the event gets the project's namespace. Throws if the connection breaks.
    Task<> WriteTelemetryEvent(Json eventData, std::string eventName, std::string customNamespace = "");

    void StartErrorReports();
    void ForgetSentErrors() { _existingErrors.clear(); }  // each error is reported only once until this is called
    static std::vector<std::string> CompressStackTrace(std::string_view stackTrace, int maxLength, int maxLines);

private:
    struct LoggedError {
        std::string Message, StackTrace;
        LogLevel Level;
    };
    void Hear(const LogEntry& entry);  // thread-safe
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
