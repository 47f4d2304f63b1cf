#include "engine/draw/device.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>

#include "engine/base/log.h"
#include "engine/draw/graphics_capabilities.h"
#include "engine/draw/heap.h"
#include "engine/draw/mesh.h"
#include "engine/draw/shader.h"
#include "engine/draw/x11/display_connection_watch.h"

// Draws a picture into the whole window, for drivers without flipped render targets
// (GraphicsCapabilities::flipsSurfaces).
class Device::Presenter {
public:
    void draw(const Texture& picture) const {
        _shader.use();
        picture.bind(0);
        _square.draw();
    }

private:
    Shader _shader{"shown screen", R"(
layout(location = 0) in vec2 corner;
out vec2 place;
void main() {
    place = corner;
    gl_Position = vec4(corner * 2.0 - 1.0, 0, 1);
})",
                   R"(
in vec2 place;
uniform sampler2D picture;
out vec4 result;
void main() { result = texture(picture, place); })"};
    Mesh _square = Mesh::unitSquare();
};

SDL_Rect freeDisplayArea() {
    SDL_Rect display{0, 0, 1080, 1920}, area{};
    SDL_GetDisplayBounds(0, &display);
    SDL_GetDisplayUsableBounds(0, &area);
    // X11 also subtracts the panels of other displays, which can leave next to nothing of this one.
    return area.w * area.h > display.w * display.h * 3 / 4 ? area : display;
}

Device::Device(Kind kind, int width, int height, const char* title) : _kind(kind) {
    prepareHeap();
    // Overrides SDL_VIDEODRIVER, which some players set for all programs.
    if (kind == Kind::Offscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        logError("No window can be opened: {}", SDL_GetError());
        return;
    }
    if (!open(width, height, title) && !openSoftware(width, height, title)) return;
    if (kind == Kind::Window) {
        SDL_GL_SetSwapInterval(1);
        _displayWatch = std::make_unique<DisplayConnectionWatch>(_window);
    }
    resize(width, height);
}

bool Device::open(int width, int height, const char* title) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 1);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN;
    if (_kind == Kind::Window) flags |= SDL_WINDOW_RESIZABLE;
    // On a 24-bit display, give the window an alpha channel. It then has the same pixel format as `_screen`, so newer
    // versions of Mesa can copy frames instead of drawing them. The desktop does not show through, because every frame
    // is opaque. Some other displays, such as 30-bit ones, would blend the window into the desktop, which takes longer.
    // Others do not support an alpha channel.
    SDL_DisplayMode display{};
    SDL_GetDesktopDisplayMode(0, &display);
    const SDL_Rect area = freeDisplayArea();
    for (const int alphaBits : {display.format == SDL_PIXELFORMAT_RGB888 ? 8 : 0, 0}) {
        SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, alphaBits);
        _window = SDL_CreateWindow(title, area.x + std::max(area.w - width, 0) / 2,
                                   area.y + std::max(area.h - height, 0) / 2, width, height, flags);
        if (_window) break;
    }
    _context = _window ? SDL_GL_CreateContext(_window) : nullptr;
    return _context;
}

// Opens the window with Mesa's software renderer, which needs no graphics card. Environment variables select it. They
// are unset afterwards, so that child processes do not inherit them.
bool Device::openSoftware(int width, int height, const char* title) {
    const std::string problem = SDL_GetError();
    if (_window) SDL_DestroyWindow(_window);
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", true);
    setenv("GALLIUM_DRIVER", "llvmpipe", true);
    const bool works = open(width, height, title);
    unsetenv("LIBGL_ALWAYS_SOFTWARE");
    unsetenv("GALLIUM_DRIVER");
    if (works)
        logWarning("The graphics driver has no OpenGL ES 3.1, so Mesa renders in software: {}", problem);
    else
        logError(
            "Nothing can be drawn: neither the graphics driver nor Mesa's software renderer (Debian's package "
            "libgl1-mesa-dri) has OpenGL ES 3.1: {}",
            problem);
    return works;
}

Device::~Device() {
    _screen = {};
    _presenter.reset();
    // Without its display connection, the window cannot be closed.
    if (_displayWatch && _displayWatch->isLost()) return;
    _displayWatch.reset();
    if (_context) SDL_GL_DeleteContext(_context);
    if (_window) SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Device::resize(int width, int height) {
    if (!works()) return;
    const bool isWindow = _kind == Kind::Window;
    if (isWindow) SDL_GL_GetDrawableSize(_window, &width, &height);
    width = std::max(width, 1);
    height = std::max(height, 1);
    if (width != _screen.width() || height != _screen.height())
        _screen = RenderTarget(width, height, {.forWindow = isWindow});
    _screen.bind();
}

// Clears the window beyond this size to black: a window that is growing may already be larger than it reports.
static void clearBeyond(int width, int height) {
    static constexpr int far = 1 << 14;
    glClearColor(0, 0, 0, 1);
    glEnable(GL_SCISSOR_TEST);
    glScissor(width, 0, far, far);
    glClear(GL_COLOR_BUFFER_BIT);
    glScissor(0, height, far, far);
    glClear(GL_COLOR_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
}

double Device::present() {
    if (_kind != Kind::Window || !works() || _displayWatch->isLost()) return 0;
    if (!_isShown) SDL_ShowWindow(_window);
    _isShown = true;
    int width, height;
    SDL_GL_GetDrawableSize(_window, &width, &height);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, width, height);
    clearBeyond(width, height);
    if (_screen.isFlipped()) {
        _screen.show(width, height);
    } else {
        if (!_presenter) _presenter = std::make_unique<Presenter>();
        _presenter->draw(_screen.texture());
    }
    // With software rendering, finish the frame before presenting it. Otherwise Mesa would hang while presenting if the
    // X server went away.
    if (GraphicsCapabilities::current().rendersInSoftware) glFinish();
    const auto begin = std::chrono::steady_clock::now();
    if (!_displayWatch->isLost()) SDL_GL_SwapWindow(_window);
    const std::chrono::duration<double> waited = std::chrono::steady_clock::now() - begin;
    _screen.bind();
    return waited.count();
}

void Device::setIcon(const Picture& picture) {
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<unsigned char*>(picture.pixels.data()), picture.width,
                                           picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32);
    if (_window && surface) SDL_SetWindowIcon(_window, surface);
    SDL_FreeSurface(surface);
}

Vec2 Device::toScreen(Vec2 windowPoint) const {
    int width = 1, height = 1;
    if (_window) SDL_GetWindowSize(_window, &width, &height);
    return {windowPoint.x * _screen.width() / width, (1 - windowPoint.y / height) * _screen.height()};
}
