#include "engine/base/descriptor_watch.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <utility>

// Waits until one of the descriptors is ready, and retries if a signal interrupts the wait. Returns false on timeout.
static bool waitFor(pollfd* descriptors, int count, int milliseconds) {
    int ready;
    do ready = poll(descriptors, nfds_t(count), milliseconds);
    while (ready < 0);
    return ready > 0;
}

DescriptorWatch::DescriptorWatch(int descriptor, short events, std::function<void(const DescriptorWatch&)> happened)
    : _end(eventfd(0, EFD_CLOEXEC)),
      _happened(std::move(happened)),
      _thread([=, this] { watch(descriptor, events); }) {}

DescriptorWatch::~DescriptorWatch() {
    eventfd_write(_end, 1);
    _thread.join();
    close(_end);
}

void DescriptorWatch::watch(int descriptor, short events) const {
    pollfd descriptors[] = {{.fd = _end, .events = POLLIN, .revents = 0},
                            {.fd = descriptor, .events = events, .revents = 0}};
    waitFor(descriptors, 2, -1);
    if (!descriptors[0].revents) _happened(*this);
}

bool DescriptorWatch::endsWithin(int milliseconds) const {
    pollfd end{.fd = _end, .events = POLLIN, .revents = 0};
    return waitFor(&end, 1, milliseconds);
}
