#pragma once
#include <memory>

#include "engine/draw/target.h"
#include "engine/math/math.h"

class DisplayConnectionWatch;
struct SDL_Window;

// The window that the program draws into, or a surface in memory that needs no display. It must exist before any
// shader, texture or other object of this folder, and outlive them.
//
// Draw to `screen`, which has as many pixels as the window really has; `present` then shows it.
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

    // Call this when the window's size has changed. Only an offscreen device takes the given size.
    void resize(int width, int height);
    double present();                                // returns how many seconds it had to wait for the display
    Picture read() const { return _screen.read(); }  // returns what has been drawn

    void setIcon(const Picture& picture);  // sets the icon that desktops show for the window
    SDL_Window* window() const { return _window; }
    // Turns a place that the window's events report into a pixel of `screen`, counted from the lower left.
    Vec2 toScreen(Vec2 windowPoint) const;

private:
    bool open(int width, int height, const char* title);
    bool openSoftware(int width, int height, const char* title);

    SDL_Window* _window = nullptr;
    void* _context = nullptr;
    Kind _kind;
    bool _isShown = false;  // the window opens with its first frame, so that it is never empty
    RenderTarget _screen;
    class Presenter;
    std::unique_ptr<Presenter> _presenter;             // draws the screen into the window; made when needed
    std::unique_ptr<DisplayConnectionWatch> _display;  // watches the display of a window
};
