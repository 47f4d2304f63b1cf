#pragma once
#include "engine/base/format.h"

// The log: one line a call on the error output, kept in a list when a test or a support ticket asks for it.
// May be called from any thread.

enum class LogLevel { Info, Warning, Error };

void logLine(LogLevel level, std::string_view text);

template <class... Args>
void logInfo(std::string_view text, const Args&... args) {
    logLine(LogLevel::Info, format(text, args...));
}
template <class... Args>
void logWarning(std::string_view text, const Args&... args) {
    logLine(LogLevel::Warning, format(text, args...));
}
template <class... Args>
void logError(std::string_view text, const Args&... args) {
    logLine(LogLevel::Error, format(text, args...));
}

// Hears every line, on the thread that wrote it; returns the listener it replaces.
using LogListener = void (*)(LogLevel level, std::string_view text);
LogListener setLogListener(LogListener listener);
