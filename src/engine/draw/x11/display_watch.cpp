#include "engine/draw/x11/display_watch.h"

#include <SDL_syswm.h>
#include <X11/Xlib.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <csignal>

static constexpr int patience = 5000;  // milliseconds; an end in order takes at most three seconds

DisplayWatch::DisplayWatch(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    Display* display = info.info.x11.display;
    XSetIOErrorHandler([](Display*) { return 0; });
    XSetIOErrorExitHandler(display, [](Display*, void*) {}, nullptr);
    _connection = ConnectionNumber(display);
    _end = eventfd(0, EFD_CLOEXEC);
    _thread = std::thread([this] { watch(); });
}

DisplayWatch::~DisplayWatch() {
    if (!_thread.joinable()) return;
    eventfd_write(_end, 1);
    _thread.join();
    close(_end);
}

// Without asking for any event, poll tells only of a connection's end.
bool DisplayWatch::isLost() const {
    pollfd connection{.fd = _connection, .events = 0, .revents = 0};
    return poll(&connection, 1, 0) > 0;
}

// As long as it takes, whatever signals come; false when that is too long.
static bool waitFor(pollfd* files, int count, int milliseconds) {
    int ready;
    do ready = poll(files, nfds_t(count), milliseconds);
    while (ready < 0);
    return ready > 0;
}

void DisplayWatch::watch() const {
    pollfd files[] = {{.fd = _end, .events = POLLIN, .revents = 0}, {.fd = _connection, .events = 0, .revents = 0}};
    waitFor(files, 2, -1);
    if (files[0].revents) return;
    kill(getpid(), SIGTERM);
    if (!waitFor(files, 1, patience)) _exit(1);
}
