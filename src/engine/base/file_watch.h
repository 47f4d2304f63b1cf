#pragma once
#include <functional>
#include <thread>

// Waits on a thread of its own until something happens to a file, such as a pipe or a connection, and says so once.
class FileWatch {
public:
    // `events` as for poll(); its end counts without being asked for.
    FileWatch(int file, short events, std::function<void(const FileWatch&)> happened);
    ~FileWatch();  // when `happened`, if it runs, has returned
    FileWatch(const FileWatch&) = delete;

    bool endsWithin(int milliseconds) const;  // for `happened`: whether nobody needs the watch any more

private:
    void watch(int file, short events) const;

    int _end;  // can be read once nobody needs the watch
    std::function<void(const FileWatch&)> _happened;
    std::thread _thread;
};
