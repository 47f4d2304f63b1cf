#include "engine/platform/window_events.h"

#include <SDL.h>

#include <csignal>
#include <optional>

#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/draw/x11/bring_to_front.h"
#include "engine/input/pointer.h"
#include "engine/platform/clipboard.h"
#include "engine/platform/events.h"
#include "engine/platform/frame_pace.h"

// Shuts the program down cleanly when its terminal is closed or the user logs out: SIGHUP becomes SIGTERM, which SDL
// handles. If SIGHUP was ignored when the program started, for example because of nohup, it stays ignored.
static void endWithTheTerminal() {
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

WindowEvents::WindowEvents(Device& device) : _device(device) {
    endWithTheTerminal();
    Screen::current().resize({float(device.width()), float(device.height())});
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "1");        // report mouse input as touches, too; see `handle`
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that activates the window also reaches the game
    on([this](const QuitProgram&) { _quitting = true; });
    on([](const CopyToClipboard& copy) { SDL_SetClipboardText(copy.text.c_str()); });
}

// Handles the pending events. A move after a press or release waits for the next frame, and so does a press after a
// release. So a click counts at the position where it happened, even if the frame rate is low.
void WindowEvents::read() {
    SDL_PumpEvents();
    followSize();
    SDL_Event event;
    const auto next = [&event](SDL_eventaction action) {
        return SDL_PeepEvents(&event, 1, action, SDL_FIRSTEVENT, SDL_LASTEVENT) == 1;
    };
    for (bool hasPress = false, hasRelease = false; next(SDL_PEEKEVENT);) {
        const bool isPress = event.type == SDL_FINGERDOWN || event.type == SDL_MOUSEBUTTONDOWN;
        if ((hasRelease && isPress) || ((hasPress || hasRelease) && event.type == SDL_MOUSEMOTION)) break;
        hasPress |= isPress;
        hasRelease |= event.type == SDL_MOUSEBUTTONUP;
        next(SDL_GETEVENT);
        handle(event);
    }
}

// Adapts the device and the screen to the window's current size. Does not rely on the resize event, which may be queued
// behind clicks that wait for a later frame.
void WindowEvents::followSize() {
    const int width = _device.width(), height = _device.height();
    _device.resize(width, height);
    if (_device.width() == width && _device.height() == height) return;
    Screen::current().resize({float(_device.width()), float(_device.height())});
}

void WindowEvents::waitWhileMinimised() {
    // A quit signal that arrives just before the wait is only noticed when the wait ends.
    constexpr int milliseconds = 5000;
    SDL_Event event;
    while (_minimised && !_quitting)
        if (SDL_WaitEventTimeout(&event, milliseconds)) handle(event);
}

void WindowEvents::raiseWindow() {
    SDL_Event event{.type = SDL_USEREVENT};
    if (SDL_WasInit(SDL_INIT_EVENTS)) SDL_PushEvent(&event);
}

static std::optional<Key> keyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_AC_BACK:
        case SDLK_ESCAPE: return Key::Escape;
        case SDLK_KP_ENTER:
        case SDLK_RETURN: return Key::Enter;
        case SDLK_TAB: return Key::Tab;
        case SDLK_BACKSPACE: return Key::Backspace;
        case SDLK_DELETE: return Key::Delete;
        case SDLK_LEFT: return Key::Left;
        case SDLK_RIGHT: return Key::Right;
        case SDLK_HOME: return Key::Home;
        case SDLK_END: return Key::End;
        default: return {};
    }
}

// Handles one event. SDL also reports touches as mouse events, so the same code handles both.
void WindowEvents::handle(const SDL_Event& event) {
    Pointer& pointer = Pointer::current();
    switch (event.type) {
        case SDL_QUIT: _quitting = true; break;
        case SDL_USEREVENT: bringToFront(_device.window()); break;
        case SDL_WINDOWEVENT: handleWindow(event.window.event); break;
        // SDL drops the press of a button that it believes to be held, for example after the window was minimised
        // during a drag. But it also reports each press as a touch, and does not drop that. Use the touch's position,
        // because the mouse may not have moved since the window appeared under it.
        case SDL_FINGERDOWN:
            if (event.tfinger.touchId == SDL_MOUSE_TOUCHID)
                pointer.press(Vec2{event.tfinger.x, 1 - event.tfinger.y} * Screen::current().size());
            break;
        case SDL_MOUSEMOTION: pointer.move(_device.toScreen({float(event.motion.x), float(event.motion.y)})); break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            if (event.button.button != SDL_BUTTON_LEFT) break;
            const Vec2 at = _device.toScreen({float(event.button.x), float(event.button.y)});
            if (event.type == SDL_MOUSEBUTTONDOWN) {
                if (!pointer.held()) pointer.press(at);
            } else {
                pointer.move(at);
                pointer.release();
            }
            break;
        }
        case SDL_MOUSEWHEEL: pointer.turnWheel(event.wheel.preciseY); break;
        case SDL_TEXTINPUT: pointer.type(event.text.text); break;
        case SDL_KEYDOWN:
            if (const auto key = keyOf(event.key.keysym.sym); key && !(event.key.repeat && key == Key::Escape))
                pointer.press(*key);
            if (event.key.keysym.sym == SDLK_a && (event.key.keysym.mod & KMOD_CTRL)) pointer.press(Key::SelectAll);
            if (event.key.keysym.sym == SDLK_v && (event.key.keysym.mod & KMOD_CTRL)) {
                char* pasted = SDL_GetClipboardText();
                pointer.type(pasted);
                SDL_free(pasted);
            }
            [[fallthrough]];
        case SDL_KEYUP: pointer.holdShift(event.key.keysym.mod & KMOD_SHIFT); break;
    }
}

void WindowEvents::handleWindow(int event) {
    switch (event) {
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_SHOWN: {
            const bool minimised = event == SDL_WINDOWEVENT_MINIMIZED || event == SDL_WINDOWEVENT_HIDDEN;
            // SDL will not report the release of a button that is held now.
            if (minimised && Pointer::current().held()) Pointer::current().release();
            if (minimised != _minimised) publish(ProgramPaused{_minimised = minimised});
            break;
        }
        case SDL_WINDOWEVENT_FOCUS_GAINED:
        case SDL_WINDOWEVENT_FOCUS_LOST:
            Rest::setFocus(event == SDL_WINDOWEVENT_FOCUS_GAINED);
            publish(ProgramFocused{event == SDL_WINDOWEVENT_FOCUS_GAINED});
            break;
    }
}
