#include "engine/base/log.h"

#include <atomic>
#include <cstdio>

static std::atomic<LogListener> listener = nullptr;

void logLine(LogLevel level, std::string_view text) {
    const char* mark = level == LogLevel::Error ? "error: " : level == LogLevel::Warning ? "warning: " : "";
    std::fprintf(stderr, "%s%.*s\n", mark, int(text.size()), text.data());
    if (LogListener hears = listener) hears(level, text);
}

LogListener setLogListener(LogListener next) { return listener.exchange(next); }
