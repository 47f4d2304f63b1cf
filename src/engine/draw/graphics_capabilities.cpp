#include "engine/draw/graphics_capabilities.h"

#include <GLES3/gl31.h>
#include <SDL.h>

#include <algorithm>
#include <optional>
#include <string_view>

static int mostSamplesOf(GLenum format) {
    GLint samples = 1;  // receives the maximum, which the driver lists first; stays 1 without multisampling
    glGetInternalformativ(GL_TEXTURE_2D_MULTISAMPLE, format, GL_SAMPLES, 1, &samples);
    return std::max(samples, 1);
}

static GraphicsCapabilities ask() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    GLint major = 3, minor = 1;
    glGetIntegerv(GL_MAJOR_VERSION, &major);
    glGetIntegerv(GL_MINOR_VERSION, &minor);
    const bool hasAll = major > 3 || minor >= 2;
    const auto has = [hasAll](const char* extension) { return hasAll || SDL_GL_ExtensionSupported(extension); };
    return {.rendersInSoftware = name && std::string_view(name).starts_with("llvmpipe"),
            .masksSamples = has("GL_OES_sample_variables"),
            .copiesPixels = has("GL_EXT_copy_image") || has("GL_OES_copy_image"),
            .flipsSurfaces = SDL_GL_ExtensionSupported("GL_MESA_framebuffer_flip_y") == SDL_TRUE,
            .samples = std::min(
                {GraphicsCapabilities::mostSamples, mostSamplesOf(GL_RGBA8), mostSamplesOf(GL_DEPTH24_STENCIL8)})};
}

const GraphicsCapabilities& GraphicsCapabilities::current() {
    static constexpr GraphicsCapabilities unknown;
    static std::optional<GraphicsCapabilities> known;
    if (!known && SDL_GL_GetCurrentContext()) known = ask();
    return known ? *known : unknown;
}
