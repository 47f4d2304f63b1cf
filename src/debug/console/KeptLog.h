#pragma once
#include <deque>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/base/log.h"

// The newest entries of the log, from the program's start until it is known that no tester plays.
class KeptLog {
public:
    static constexpr size_t MostEntries = 2000;
    struct Entry {
        LogLevel Level = LogLevel::Info;
        std::string Message;
        SourcePlace Place;
        int Count = 1;  // how often it came in a row
    };

    KeptLog();
    void Stop();  // and forgets all

    // Entries come from any thread, so these give copies.
    int Version() const;  // grows with each entry that is heard
    int Count() const;
    Entry At(int index) const;  // from the oldest; an empty one beyond the ends
    std::string AllAsText() const;

private:
    void Keep(const LogEntry& entry);

    mutable std::mutex _mutex;
    std::deque<Entry> _entries;
    int _version = 0;
    std::optional<LogListener> _listener;
};
