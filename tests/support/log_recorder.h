#pragma once
#include <string>

#include "engine/base/log.h"

// Collects what is logged as an error or a warning while it exists, so that a test can ask for it.
class LogRecorder {
public:
    LogRecorder() : _before(setLogListener(hear)) { text().clear(); }
    ~LogRecorder() { setLogListener(_before); }
    bool has(std::string_view part) const { return text().find(part) != std::string::npos; }
    static std::string& text() {
        static std::string text;
        return text;
    }

private:
    static void hear(LogLevel level, std::string_view line) {
        if (level != LogLevel::Info) text().append(line).append("\n");
    }
    LogListener _before;
};
