#pragma once
#include <atomic>
#include <mutex>

#include "engine/base/living.h"
#include "engine/base/log.h"
#include "engine/data/fields.h"

struct ErrorMessage {
    std::string Log, StackTrace;  // ours is the place that wrote or threw it
    int Count = 1;
    FIELDS(Log, StackTrace, Count)
};

struct ErrorGroup {
    std::vector<ErrorMessage> AllErrors;  // the newest first
    FIELDS(AllErrors)
};

// Keeps the errors of the log for tickets to the support, each once and with its count. They come from any thread, and
// are taken in at the start of the next frame.
class ErrorLogger : public Living {
public:
    ErrorLogger();

    bool HasErrorLogs() const { return !_errors.empty(); }
    ErrorGroup GetErrors(int lastIndex) const;  // from the newest, which is 0, to this one

    // A payload is a JSON text in a form that survives a field of the support's web page.
    std::string GetCompressedJson() const;  // of the newest four errors
    static std::string CompressedJson(std::string_view json);
    // Writes the errors of a payload into the log. Throws when it is none.
    static void PrintDecompressedMessage(std::string_view payload);

    bool SendErrorsToCrashlytics = false;  // while the game starts

private:
    struct Line {
        std::string Text;
        SourcePlace Place;
        LogLevel Level;
    };
    void Hear(const LogEntry& entry);
    void TakeLines();
    void HandleLog(const Line& line);

    std::vector<ErrorMessage> _errors;  // by their last occurrence, the oldest first
    std::mutex _linesTurn;
    std::vector<Line> _lines;
    std::atomic<bool> _hasLines = false;
    LogListener _listener{[this](const LogEntry& entry) { Hear(entry); }};
};
