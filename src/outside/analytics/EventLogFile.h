#pragma once
#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/data/json.h"

// A log file of JSON lines, written by a background thread about once a second. A full file is renamed with the
// extension ".old", replacing the previous one, and a new file is started.
class EventLogFile {
public:
    explicit EventLogFile(std::string path, uintmax_t mostBytes = 5'000'000)
        : _path(std::move(path)), _mostBytes(mostBytes) {}
    ~EventLogFile();  // writes all pending lines

    void Append(Json line);
    void Flush();  // blocks until all lines are written
    void Erase();  // deletes both files and all pending lines

private:
    void Work();
    void Write(const std::vector<Json>& lines);

    const std::string _path;
    const uintmax_t _mostBytes;
    std::mutex _turn;
    std::condition_variable _changed;
    std::vector<Json> _waiting;
    bool _isWriting = false, _isUrgent = false, _isEnding = false;
    bool _hasComplained = false;  // only used by the background thread
    std::thread _thread;
};
