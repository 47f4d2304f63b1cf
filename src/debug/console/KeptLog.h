#pragma once
#include <deque>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/base/log.h"

// Keeps the most recent log entries for the debug console. Records from the start of the program, and stops if the
// player is not a tester.
class KeptLog {
public:
    static constexpr size_t MostEntries = 2000;
    struct Entry {
        LogLevel Level = LogLevel::Info;
        std::string Message;
        SourceLocation Location;
        int Count = 1;  // how many times in a row this entry was logged
    };

    KeptLog();
    void Stop();  // stops recording, and discards all entries

    // These functions return copies, because any thread may add entries.

    int Version() const;  // increases with each logged entry
    int Count() const;
    Entry At(int index) const;  // index 0 is the oldest entry; returns an empty entry if out of range
    std::string AllAsText() const;

private:
    void Keep(const LogEntry& entry);

    mutable std::mutex _mutex;
    std::deque<Entry> _entries;
    int _version = 0;
    std::optional<LogListener> _listener;
};
