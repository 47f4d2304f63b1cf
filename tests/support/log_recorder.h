#pragma once
#include <string>
#include <utility>

#include "engine/base/log.h"

// Collects the errors and warnings that are logged while it exists, so that a test can check them.
class LogRecorder {
public:
    LogRecorder() : _before(std::exchange(_newest, this)) { text().clear(); }
    ~LogRecorder() { _newest = _before; }
    bool has(std::string_view part) const { return text().find(part) != std::string::npos; }
    static std::string& text() {
        static std::string text;
        return text;
    }

private:
    static inline LogRecorder* _newest = nullptr;  // if there are several, only this one records
    LogRecorder* _before;
    LogListener _listener{[this](const LogEntry& entry) {
        if (this == _newest && entry.level != LogLevel::Info) text().append(entry.text).append("\n");
    }};
};
