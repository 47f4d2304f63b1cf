#include "engine/base/file_watch.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <utility>

// Waits until something happens to one of the files; signals do not end the wait. Returns false when the time is up.
static bool waitFor(pollfd* files, int count, int milliseconds) {
    int ready;
    do ready = poll(files, nfds_t(count), milliseconds);
    while (ready < 0);
    return ready > 0;
}

FileWatch::FileWatch(int file, short events, std::function<void(const FileWatch&)> happened)
    : _end(eventfd(0, EFD_CLOEXEC)), _happened(std::move(happened)), _thread([=, this] { watch(file, events); }) {}

FileWatch::~FileWatch() {
    eventfd_write(_end, 1);
    _thread.join();
    close(_end);
}

void FileWatch::watch(int file, short events) const {
    pollfd files[] = {{.fd = _end, .events = POLLIN, .revents = 0}, {.fd = file, .events = events, .revents = 0}};
    waitFor(files, 2, -1);
    if (!files[0].revents) _happened(*this);
}

bool FileWatch::endsWithin(int milliseconds) const {
    pollfd end{.fd = _end, .events = POLLIN, .revents = 0};
    return waitFor(&end, 1, milliseconds);
}
