#pragma once
#include <atomic>
#include <mutex>

#include "engine/base/living_object.h"
#include "engine/base/log.h"
#include "engine/data/fields.h"

struct ErrorMessage {
    std::string Log, StackTrace;  // StackTrace is only the source location where the error was logged or thrown
    int Count = 1;
    FIELDS(Log, StackTrace, Count)
};

struct ErrorGroup {
    std::vector<ErrorMessage> AllErrors;  // newest first
    FIELDS(AllErrors)
};

// Collects logged errors for support tickets. Identical errors are merged and counted. Errors may be logged on any
// thread, and are added at the start of the next frame.
class ErrorLogger : public LivingObject {
public:
    ErrorLogger();

    bool HasErrorLogs() const { return !_errors.empty(); }
    ErrorGroup GetErrors(int lastIndex) const;  // up to `lastIndex` + 1 errors, newest first

    // These functions write and read the payload of a support ticket: compressed JSON, encoded to pass safely through
    // the support web page.
    std::string GetCompressedJson() const;  // the payload with the newest four errors
    static std::string CompressedJson(std::string_view json);
    // Logs the errors in a payload. Throws an Error if the payload is corrupt.
    static void PrintDecompressedMessage(std::string_view payload);

    bool SendErrorsToCrashlytics = false;  // true only during startup

private:
    struct Line {
        std::string Text;
        SourceLocation Location;
        LogLevel Level;
    };
    void Hear(const LogEntry& entry);
    void TakeLines();
    void HandleLog(const Line& line);

    std::vector<ErrorMessage> _errors;  // in order of their most recent occurrence, oldest first
    std::mutex _linesTurn;
    std::vector<Line> _lines;
    std::atomic<bool> _hasLines = false;
    LogListener _listener{[this](const LogEntry& entry) { Hear(entry); }};
};
