#include "engine/draw/graphics_driver.h"

#include <GLES3/gl31.h>
#include <SDL.h>

#include <algorithm>
#include <optional>
#include <string_view>

static int mostSamplesOf(GLenum format) {
    GLint samples = 1;  // the driver lists the possible numbers, the largest first, or none if there is only 1
    glGetInternalformativ(GL_TEXTURE_2D_MULTISAMPLE, format, GL_SAMPLES, 1, &samples);
    return std::max(samples, 1);
}

static GraphicsDriver ask() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    GLint major = 3, minor = 1;
    glGetIntegerv(GL_MAJOR_VERSION, &major);
    glGetIntegerv(GL_MINOR_VERSION, &minor);
    const bool hasAll = major > 3 || minor >= 2;
    const auto has = [hasAll](const char* extension) { return hasAll || SDL_GL_ExtensionSupported(extension); };
    return {.drawsOnProcessor = name && std::string_view(name).starts_with("llvmpipe"),
            .masksSamples = has("GL_OES_sample_variables"),
            .copiesPixels = has("GL_EXT_copy_image") || has("GL_OES_copy_image"),
            .turnsSurfaces = SDL_GL_ExtensionSupported("GL_MESA_framebuffer_flip_y") == SDL_TRUE,
            .samples =
                std::min({GraphicsDriver::mostSamples, mostSamplesOf(GL_RGBA8), mostSamplesOf(GL_DEPTH24_STENCIL8)})};
}

const GraphicsDriver& GraphicsDriver::current() {
    static constexpr GraphicsDriver unknown;
    static std::optional<GraphicsDriver> driver;
    if (!driver && SDL_GL_GetCurrentContext()) driver = ask();
    return driver ? *driver : unknown;
}
