#include "engine/base/log.h"

#include <cstdio>
#include <mutex>

#include "engine/base/error.h"

static std::recursive_mutex logTurn;  // recursive, because a listener may log too
static LogListener* firstLogListener = nullptr;
static bool isLogVerbose = false;

void setLogVerbose(bool verbose) {
    const std::lock_guard turn(logTurn);
    isLogVerbose = verbose;
}

void logLine(LogLevel level, std::string_view text, SourceLocation place) {
    const LogEntry entry{level, text, place};
    const std::lock_guard turn(logTurn);
    if (level != LogLevel::Info || isLogVerbose) {
        const char* mark = entry.isError() ? "error: " : level == LogLevel::Warning ? "warning: " : "";
        const std::string where = entry.isError() && isLogVerbose ? "\n    in " + place.text() : "";
        std::fprintf(stderr, "%s%.*s%s\n", mark, int(text.size()), text.data(), where.c_str());
    }
    for (const LogListener* each = firstLogListener; each; each = each->_next) each->_hear(each->_capture, entry);
}

void logException(const std::exception& error, std::string_view who, SourceLocation caught) {
    const auto* ours = dynamic_cast<const Error*>(&error);
    const std::string text = who.empty() ? error.what() : format("[{}] {}", who, error.what());
    logLine(LogLevel::Exception, text, ours ? ours->place() : caught);
}

void LogListener::enter() {
    const std::lock_guard turn(logTurn);
    LogListener** link = &firstLogListener;
    while (*link) link = &(*link)->_next;
    *link = this;
}

LogListener::~LogListener() {
    const std::lock_guard turn(logTurn);
    LogListener** link = &firstLogListener;
    while (*link != this) link = &(*link)->_next;
    *link = _next;
}
