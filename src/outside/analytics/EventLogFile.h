#pragma once
#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/data/json.h"

// A file of JSON lines that a thread of its own appends to, about once a second. A full file is renamed with the ending
// ".old", which replaces the previous one of that name, and a new file begins.
class EventLogFile {
public:
    explicit EventLogFile(std::string path, uintmax_t mostBytes = 5'000'000)
        : _path(std::move(path)), _mostBytes(mostBytes) {}
    ~EventLogFile();  // writes the lines that wait

    void Append(Json line);
    void Flush();  // returns when all lines are written
    void Erase();  // erases both files, and the lines that wait

private:
    void Work();
    void Write(const std::vector<Json>& lines);

    const std::string _path;
    const uintmax_t _mostBytes;
    std::mutex _turn;
    std::condition_variable _changed;
    std::vector<Json> _waiting;
    bool _isWriting = false, _isUrgent = false, _isEnding = false;
    bool _hasComplained = false;  // only the thread uses it
    std::thread _thread;
};
