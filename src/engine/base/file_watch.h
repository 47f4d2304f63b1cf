#pragma once
#include <functional>
#include <thread>

// Waits on a thread of its own until something happens to a file, such as a pipe or a connection, and says so once.
class FileWatch {
public:
    // `events` as for poll(), which tells of an error or a closed other end unasked.
    FileWatch(int file, short events, std::function<void(const FileWatch&)> happened);
    ~FileWatch();  // waits until `happened` has returned, if it runs
    FileWatch(const FileWatch&) = delete;

    // For `happened`: waits at most so long, and says whether the watch is no longer needed.
    bool endsWithin(int milliseconds) const;

private:
    void watch(int file, short events) const;

    int _end;  // can be read once nobody needs the watch
    std::function<void(const FileWatch&)> _happened;
    std::thread _thread;
};
