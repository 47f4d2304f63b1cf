#pragma once
#include <functional>
#include <thread>

// Waits on a thread of its own until a file descriptor, such as that of a pipe or a connection, is ready, and reports
// it once.
class DescriptorWatch {
public:
    // `events` are flags of poll(), such as POLLIN. Errors and a closed other end are always reported.
    DescriptorWatch(int descriptor, short events, std::function<void(const DescriptorWatch&)> happened);
    ~DescriptorWatch();  // waits until `happened` has returned, if it runs
    DescriptorWatch(const DescriptorWatch&) = delete;

    // For use in `happened`: waits at most this long until somebody destroys the watch. Returns true if somebody does.
    bool endsWithin(int milliseconds) const;

private:
    void watch(int descriptor, short events) const;

    int _end;  // an eventfd that can be read from once the watch is being destroyed
    std::function<void(const DescriptorWatch&)> _happened;
    std::thread _thread;
};
