#pragma once
#include <deque>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/base/log.h"

// Keeps the newest entries of the log, from the program's start until it is known that no tester plays.
class KeptLog {
public:
    static constexpr size_t MostEntries = 2000;
    struct Entry {
        LogLevel Level = LogLevel::Info;
        std::string Message;
        SourceLocation Location;
        int Count = 1;  // how many times the entry came in a row
    };

    KeptLog();
    void Stop();  // stops listening to the log, and forgets all entries

    // Entries come from any thread, so these functions return copies.
    int Version() const;  // grows with each entry that comes
    int Count() const;
    Entry At(int index) const;  // counts from the oldest entry; returns an empty one beyond either end
    std::string AllAsText() const;

private:
    void Keep(const LogEntry& entry);

    mutable std::mutex _mutex;
    std::deque<Entry> _entries;
    int _version = 0;
    std::optional<LogListener> _listener;
};
