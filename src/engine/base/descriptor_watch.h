#pragma once
#include <functional>
#include <thread>

// Watches a file descriptor, such as a pipe or socket, on a separate thread. Calls back once when it is ready.
class DescriptorWatch {
public:
    // `events` are poll() flags such as POLLIN. Errors and hang-ups are always reported.
    DescriptorWatch(int descriptor, short events, std::function<void(const DescriptorWatch&)> happened);
    ~DescriptorWatch();  // waits for `happened` to return if it is running
    DescriptorWatch(const DescriptorWatch&) = delete;

    // Call this from the `happened` callback. Waits until the destructor is called, and returns false on timeout.
    bool endsWithin(int milliseconds) const;

private:
    void watch(int descriptor, short events) const;

    int _end;  // an eventfd that becomes readable when the watch is being destroyed
    std::function<void(const DescriptorWatch&)> _happened;
    std::thread _thread;
};
