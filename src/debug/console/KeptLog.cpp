#include "debug/console/KeptLog.h"

KeptLog::KeptLog() {
    _listener.emplace([this](const LogEntry& entry) { Keep(entry); });
}

void KeptLog::Stop() {
    _listener.reset();
    _entries = {};
}

void KeptLog::Keep(const LogEntry& entry) {
    const std::lock_guard lock(_mutex);
    ++_version;
    if (!_entries.empty() && _entries.back().Level == entry.level && _entries.back().Message == entry.text) {
        ++_entries.back().Count;
        return;
    }
    if (_entries.size() == MostEntries) _entries.pop_front();
    _entries.push_back({entry.level, std::string(entry.text), entry.place});
}

int KeptLog::Version() const {
    const std::lock_guard lock(_mutex);
    return _version;
}

int KeptLog::Count() const {
    const std::lock_guard lock(_mutex);
    return int(_entries.size());
}

KeptLog::Entry KeptLog::At(int index) const {
    const std::lock_guard lock(_mutex);
    return size_t(index) < _entries.size() ? _entries[size_t(index)] : Entry();
}

std::string KeptLog::AllAsText() const {
    constexpr const char* levelNames[] = {"Log", "Warning", "Error", "Exception"};
    const std::lock_guard lock(_mutex);
    std::string text;
    for (const Entry& entry : _entries) {
        if (!text.empty()) text += "\n\n";
        text +=
            format("{}: {} ({})\n{}", levelNames[int(entry.Level)], entry.Message, entry.Count, entry.Location.text());
    }
    return text;
}
