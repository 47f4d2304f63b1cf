#pragma once
#include <memory>

#include "engine/draw/target.h"
#include "engine/math/math.h"

class DisplayConnectionWatch;
struct SDL_Rect;
struct SDL_Window;

SDL_Rect freeDisplayArea();  // the part of the display that the desktop's panels leave free

// The program's window, or an off-screen surface that needs no display. Create it before any shader, texture or other
// object on the graphics card, and destroy it after them.
//
// Draw to `screen`, which has the window's actual size in pixels, then call `present` to show it.
class Device {
public:
    enum class Kind { Window, Offscreen };

    Device(Kind kind, int width, int height, const char* title = "");
    ~Device();
    Device(const Device&) = delete;

    bool works() const { return _context != nullptr; }  // false if nothing can be drawn; the log then says why
    int width() const { return _screen.width(); }
    int height() const { return _screen.height(); }
    const RenderTarget& screen() const { return _screen; }

    // Call this when the window has been resized. `width` and `height` are only used for an off-screen device.
    void resize(int width, int height);
    double present();                                // returns the seconds spent waiting for the display
    Picture read() const { return _screen.read(); }  // returns what has been drawn

    void setIcon(const Picture& picture);
    SDL_Window* window() const { return _window; }
    // Converts a point from a window event to pixels of `screen`, measured from the lower left corner.
    Vec2 toScreen(Vec2 windowPoint) const;

private:
    bool open(int width, int height, const char* title);
    bool openSoftware(int width, int height, const char* title);

    SDL_Window* _window = nullptr;
    void* _context = nullptr;
    Kind _kind;
    bool _isShown = false;  // whether the window is visible; it stays hidden until the first frame is drawn
    RenderTarget _screen;
    class Presenter;
    std::unique_ptr<Presenter> _presenter;  // draws the screen to the window; created on demand
    // Watches the window's display connection. Null if off-screen, or if the window could not be opened.
    std::unique_ptr<DisplayConnectionWatch> _displayWatch;
};
