#include "engine/draw/x11/display_connection_watch.h"

#include <SDL_syswm.h>
#include <X11/Xlib.h>
#include <poll.h>
#include <unistd.h>

#include <csignal>

static constexpr int patience = 5000;  // milliseconds; a clean shutdown can take about three seconds

static void endProgram(const DescriptorWatch& watch) {
    kill(getpid(), SIGTERM);
    if (!watch.endsWithin(patience)) _exit(1);
}

DisplayConnectionWatch::DisplayConnectionWatch(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    Display* display = info.info.x11.display;
    XSetIOErrorHandler([](Display*) { return 0; });
    XSetIOErrorExitHandler(display, [](Display*, void*) {}, nullptr);
    _display = display;
    _connection = ConnectionNumber(display);
    _watch.emplace(_connection, 0, endProgram);
}

// If the X server goes away while SDL closes the window, SDL hangs. Everything has been saved by now, so just exit.
DisplayConnectionWatch::~DisplayConnectionWatch() {
    if (_display) XSetIOErrorExitHandler(_display, [](Display*, void*) { _exit(0); }, nullptr);
}

// Returns whether the connection to the X server is lost. poll() reports that even if no events are requested.
bool DisplayConnectionWatch::isLost() const {
    pollfd connection{.fd = _connection, .events = 0, .revents = 0};
    return poll(&connection, 1, 0) > 0;
}
