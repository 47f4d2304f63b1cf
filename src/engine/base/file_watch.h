#pragma once
#include <functional>
#include <thread>

// Waits on a thread of its own until something happens to a file, such as a pipe or a connection, and reports it once.
class FileWatch {
public:
    // `events` are flags of poll(), such as POLLIN. Errors and a closed other end are always reported.
    FileWatch(int file, short events, std::function<void(const FileWatch&)> happened);
    ~FileWatch();  // waits until `happened` has returned, if it runs
    FileWatch(const FileWatch&) = delete;

    // For use in `happened`: waits at most this long until somebody destroys the watch. Returns true if somebody does.
    bool endsWithin(int milliseconds) const;

private:
    void watch(int file, short events) const;

    int _end;  // an eventfd that can be read from once the watch is being destroyed
    std::function<void(const FileWatch&)> _happened;
    std::thread _thread;
};
