#include "engine/draw/x11/bring_to_front.h"

#include <SDL_syswm.h>
#include <X11/Xlib.h>

void bringToFront(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return SDL_RaiseWindow(window);
    const auto [display, id] = info.info.x11;
    XMapRaised(display, id);
    constexpr long asTaskBar = 2;  // makes the window manager treat this as a request by the user
    XEvent wish;
    wish.xclient = {.type = ClientMessage,
                    .window = id,
                    .message_type = XInternAtom(display, "_NET_ACTIVE_WINDOW", False),
                    .format = 32,
                    .data = {.l = {asTaskBar}}};
    XSendEvent(display, DefaultRootWindow(display), False, SubstructureNotifyMask | SubstructureRedirectMask, &wish);
    XFlush(display);
}
