#pragma once
#include <memory>

#include "engine/draw/target.h"
#include "engine/math/math.h"

class DisplayWatch;
struct SDL_Window;

// Where the program is seen: a window, or a surface in memory that needs no display. It must exist before any
// shader, texture or other thing of this folder, and outlive them.
//
// All drawing goes to `screen` and is shown by `present`. It has the window's real pixels.
class Device {
public:
    enum class Kind { Window, Hidden };

    Device(Kind kind, int width, int height, const char* title = "");
    ~Device();
    Device(const Device&) = delete;

    bool works() const { return _context != nullptr; }  // false, with a line in the log, where nothing can be drawn
    int width() const { return _screen.width(); }
    int height() const { return _screen.height(); }
    const RenderTarget& screen() const { return _screen; }

    // Follows a change of the window's size; a hidden device takes the given one.
    void resize(int width, int height);
    double present();                                // gives the seconds for which the display has let it wait
    Picture read() const { return _screen.read(); }  // what has been drawn

    void setIcon(const Picture& picture);  // of the window, where desktops list it
    SDL_Window* window() const { return _window; }
    // From a place in the window, as events tell it, to a pixel of `screen` (origin lower left).
    Vec2 toScreen(Vec2 windowPoint) const;

private:
    bool open(int width, int height, const char* title);
    bool openOnProcessor(int width, int height, const char* title);

    SDL_Window* _window = nullptr;
    void* _context = nullptr;
    Kind _kind;
    bool _isShown = false;  // only with its first frame, so that it never opens empty
    RenderTarget _screen;
    class Shower;
    std::unique_ptr<Shower> _shower;         // of the screen, in the window; made when needed
    std::unique_ptr<DisplayWatch> _display;  // of a window
};
