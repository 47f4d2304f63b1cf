#include "outside/analytics/EventLogFile.h"

#include <filesystem>
#include <fstream>
#include <utility>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/storage/files.h"

static constexpr size_t linesWorthWaking = 100;

EventLogFile::~EventLogFile() {
    if (!_thread.joinable()) return;
    {
        const std::lock_guard lock(_turn);
        _isEnding = _isUrgent = true;
    }
    _changed.notify_all();
    _thread.join();
}

void EventLogFile::Append(Json line) {
    if (!_thread.joinable()) _thread = std::thread([this] { Work(); });
    const std::lock_guard lock(_turn);
    _waiting.push_back(std::move(line));
    if (_waiting.size() == 1 || _waiting.size() == linesWorthWaking) _changed.notify_all();
}

void EventLogFile::Flush() {
    std::unique_lock lock(_turn);
    _isUrgent = true;
    _changed.notify_all();
    _changed.wait(lock, [this] { return _waiting.empty() && !_isWriting; });
    _isUrgent = false;
}

void EventLogFile::Erase() {
    std::unique_lock lock(_turn);
    _waiting.clear();
    _changed.wait(lock, [this] { return !_isWriting; });
    for (const char* ending : {"", ".old"}) {
        if (const Result<> removed = removeFile(_path + ending); !removed) throw Error(removed.error);
    }
}

void EventLogFile::Work() {
    std::unique_lock lock(_turn);
    while (true) {
        _changed.wait(lock, [this] { return !_waiting.empty() || _isEnding; });
        if (_waiting.empty()) return;
        _changed.wait_for(lock, std::chrono::seconds(1),
                          [this] { return _isUrgent || _waiting.size() >= linesWorthWaking; });
        std::vector<Json> lines = std::exchange(_waiting, {});
        _isWriting = true;
        lock.unlock();
        if (!lines.empty()) Write(lines);
        lines.clear();
        lock.lock();
        _isWriting = false;
        _changed.notify_all();
    }
}

void EventLogFile::Write(const std::vector<Json>& lines) {
    namespace fs = std::filesystem;
    std::error_code missing;
    fs::create_directories(fs::path(_path).parent_path(), missing);
    if (fs::file_size(_path, missing) >= _mostBytes && !missing) fs::rename(_path, _path + ".old", missing);
    std::ofstream file(_path, std::ios::app);
    for (const Json& line : lines) file << line.write() << '\n';
    if (!file.flush() && !std::exchange(_hasComplained, true)) logError("{} cannot be written", _path);
}
