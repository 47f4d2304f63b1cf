#pragma once
#include <atomic>
#include <mutex>

#include "engine/base/living_object.h"
#include "engine/base/log.h"
#include "engine/data/fields.h"

struct ErrorMessage {
    std::string Log, StackTrace;  // the trace is only the place that wrote or threw the error
    int Count = 1;
    FIELDS(Log, StackTrace, Count)
};

struct ErrorGroup {
    std::vector<ErrorMessage> AllErrors;  // the newest first
    FIELDS(AllErrors)
};

// Keeps the errors of the log for tickets to the support, each once and with its count. Errors may come from any
// thread, and are added at the start of the next frame.
class ErrorLogger : public LivingObject {
public:
    ErrorLogger();

    bool HasErrorLogs() const { return !_errors.empty(); }
    ErrorGroup GetErrors(int lastIndex) const;  // the errors from the newest (index 0) to `lastIndex`

    // A payload is compressed JSON in a text that can pass through the support's web page.
    std::string GetCompressedJson() const;  // a payload of the newest four errors
    static std::string CompressedJson(std::string_view json);
    // Writes the errors of a payload into the log. Throws when the payload is broken.
    static void PrintDecompressedMessage(std::string_view payload);

    bool SendErrorsToCrashlytics = false;  // true only while the game starts

private:
    struct Line {
        std::string Text;
        SourceLocation Location;
        LogLevel Level;
    };
    void Hear(const LogEntry& entry);
    void TakeLines();
    void HandleLog(const Line& line);

    std::vector<ErrorMessage> _errors;  // sorted by their last occurrence, the oldest first
    std::mutex _linesTurn;
    std::vector<Line> _lines;
    std::atomic<bool> _hasLines = false;
    LogListener _listener{[this](const LogEntry& entry) { Hear(entry); }};
};
