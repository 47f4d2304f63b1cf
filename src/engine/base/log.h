#pragma once
#include <exception>
#include <new>

#include "engine/base/format.h"
#include "engine/base/source_location.h"

// Thread-safe logging functions. Warnings and errors are printed to stderr, other entries only with --verbose. A
// LogListener receives all entries.

enum class LogLevel { Info, Warning, Error, Exception };

struct LogEntry {
    LogLevel level;
    std::string_view text;  // valid only while the listener runs
    SourceLocation place;
    bool isError() const { return level >= LogLevel::Error; }
};

void logLine(LogLevel level, std::string_view text, SourceLocation place = SourceLocation::here());
void setLogVerbose(bool verbose);

template <class... Args>
void logInfo(LocatedText text, const Args&... args) {
    logLine(LogLevel::Info, format(text.text, args...), text.place);
}
template <class... Args>
void logWarning(LocatedText text, const Args&... args) {
    logLine(LogLevel::Warning, format(text.text, args...), text.place);
}
template <class... Args>
void logError(LocatedText text, const Args&... args) {
    logLine(LogLevel::Error, format(text.text, args...), text.place);
}
// Logs an unexpected exception with the place where it was thrown or, if that is unknown, with `caught`.
void logException(const std::exception& error, std::string_view who = "",
                  SourceLocation caught = SourceLocation::here());

// Receives every log entry while this object exists. `hear` runs on the thread that logged the entry, and never on two
// threads at once. It may be called as soon as the listener is constructed, so declare the listener as the last member
// of a class:
//     LogListener _listener{[this](const LogEntry& entry) { … }};
class LogListener {
public:
    template <class F>
    explicit LogListener(F hear) {
        static_assert(sizeof(F) <= sizeof _capture && std::is_trivially_copyable_v<F>, "it captures a few pointers");
        new (_capture) F(hear);
        _hear = [](const void* capture, const LogEntry& entry) { (*static_cast<const F*>(capture))(entry); };
        enter();
    }
    ~LogListener();
    LogListener(const LogListener&) = delete;

private:
    friend void logLine(LogLevel, std::string_view, SourceLocation);
    void enter();
    void (*_hear)(const void* capture, const LogEntry& entry);
    alignas(8) unsigned char _capture[32];
    LogListener* _next = nullptr;
};
