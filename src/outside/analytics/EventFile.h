#pragma once
#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/data/json.h"

// A file of JSON lines that a thread of its own appends to, about once a second. When it is full, it gets the ending
// ".old" in place of the one before, and a new one begins.
class EventFile {
public:
    explicit EventFile(std::string path, uintmax_t mostBytes = 5'000'000)
        : _path(std::move(path)), _mostBytes(mostBytes) {}
    ~EventFile();  // writes the rest

    void Append(Json line);
    void Flush();  // returns when all is written
    void Erase();  // both files, and what waits

private:
    void Work();
    void Write(const std::vector<Json>& lines);

    const std::string _path;
    const uintmax_t _mostBytes;
    std::mutex _turn;
    std::condition_variable _changed;
    std::vector<Json> _waiting;
    bool _isWriting = false, _isUrgent = false, _isEnding = false;
    bool _hasComplained = false;  // only the thread knows this one
    std::thread _thread;
};
