#include "engine/draw/target.h"

#include <GLES3/gl32.h>
#include <SDL.h>

#include <GLES2/gl2ext.h>  // needs the OpenGL header above

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/draw/graphics_capabilities.h"

static constexpr GLenum sampled = GL_TEXTURE_2D_MULTISAMPLE;

static unsigned attach(GLenum place, GLenum format, int samples, int width, int height) {
    unsigned id;
    glGenTextures(1, &id);
    glBindTexture(sampled, id);
    glTexStorage2DMultisample(sampled, samples, format, width, height, GL_TRUE);
    glFramebufferTexture2D(GL_FRAMEBUFFER, place, sampled, id, 0);
    return id;
}

RenderTarget::RenderTarget(int width, int height, TargetOptions options) : _width(width), _height(height) {
    const int samples = std::min(options.samples, GraphicsCapabilities::current().samples);
    glGenFramebuffers(1, &_id);
    glBindFramebuffer(GL_FRAMEBUFFER, _id);
    if (options.shadow) {
        _texture = Texture(width, height, TextureFormat::Depth, {.repeat = true});
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _texture.id(), 0);
    } else if (options.samples > 1) {
        _colors = attach(GL_COLOR_ATTACHMENT0, GL_RGBA8, samples, width, height);
    } else {
        _texture = Texture(width, height, options.bytes ? TextureFormat::Bytes : TextureFormat::Color);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture.id(), 0);
    }
    if (options.forWindow && GraphicsCapabilities::current().flipsSurfaces) {
        static const auto setParameter =
            PFNGLFRAMEBUFFERPARAMETERIMESAPROC(SDL_GL_GetProcAddress("glFramebufferParameteriMESA"));
        setParameter(GL_FRAMEBUFFER, GL_FRAMEBUFFER_FLIP_Y_MESA, GL_TRUE);
        _isFlipped = true;
    }
    if (options.depth) _depth = attach(GL_DEPTH_STENCIL_ATTACHMENT, GL_DEPTH24_STENCIL8, samples, width, height);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        logError("A surface of {} x {} pixels with {} samples cannot be drawn on", width, height, samples);
}

RenderTarget::RenderTarget(const RenderTarget& first, const RenderTarget& second)
    : _width(first._width), _height(first._height) {
    static constexpr GLenum places[] = {GL_COLOR_ATTACHMENT0, GL_COLOR_ATTACHMENT1};
    glGenFramebuffers(1, &_id);
    glBindFramebuffer(GL_FRAMEBUFFER, _id);
    glFramebufferTexture2D(GL_FRAMEBUFFER, places[0], GL_TEXTURE_2D, first._texture.id(), 0);
    glFramebufferTexture2D(GL_FRAMEBUFFER, places[1], GL_TEXTURE_2D, second._texture.id(), 0);
    glDrawBuffers(2, places);
}

RenderTarget::RenderTarget(RenderTarget&& other) noexcept { *this = std::move(other); }

RenderTarget& RenderTarget::operator=(RenderTarget&& other) noexcept {
    std::swap(_id, other._id);
    std::swap(_colors, other._colors);
    std::swap(_depth, other._depth);
    std::swap(_texture, other._texture);
    std::swap(_width, other._width);
    std::swap(_height, other._height);
    std::swap(_isFlipped, other._isFlipped);
    return *this;
}

RenderTarget::~RenderTarget() {
    if (_depth) glDeleteTextures(1, &_depth);
    if (_colors) glDeleteTextures(1, &_colors);
    if (_id) glDeleteFramebuffers(1, &_id);
}

void RenderTarget::bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, _id);
    glViewport(0, 0, _width, _height);
}

void RenderTarget::bindSamples(int colorUnit, int depthUnit) const {
    glActiveTexture(GL_TEXTURE0 + GLenum(colorUnit));
    glBindTexture(sampled, _colors);
    glActiveTexture(GL_TEXTURE0 + GLenum(depthUnit));
    glBindTexture(sampled, _depth);
}

void RenderTarget::copy(int x, int y, int width, int height, const RenderTarget& to, int toX, int toY) const {
    if (!GraphicsCapabilities::current().copiesPixels || _isFlipped || to._isFlipped) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, _id);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to._id);
        glBlitFramebuffer(x, y, x + width, y + height, toX, toY, toX + width, toY + height, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
        return;
    }
    if (_colors)
        glCopyImageSubData(_colors, sampled, 0, x, y, 0, to._colors, sampled, 0, toX, toY, 0, width, height, 1);
    else
        glCopyImageSubData(_texture.id(), GL_TEXTURE_2D, 0, x, y, 0, to._texture.id(), GL_TEXTURE_2D, 0, toX, toY, 0,
                           width, height, 1);
    if (_depth && to._depth) copyDepth(x, y, width, height, to, toX, toY);
}

void RenderTarget::copyDepth(int x, int y, int width, int height, const RenderTarget& to, int toX, int toY) const {
    glCopyImageSubData(_depth, sampled, 0, x, y, 0, to._depth, sampled, 0, toX, toY, 0, width, height, 1);
}

void RenderTarget::copy(const Rect& area, const RenderTarget& to) const {
    const int x = int(area.x), y = int(area.y);
    copy(x, y, int(area.width), int(area.height), to, x, y);
}

void RenderTarget::show(int width, int height) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _id);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

Picture RenderTarget::read() const {
    Picture picture(_width, _height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _id);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
    for (int y = 0; y < _height / 2; ++y)
        std::swap_ranges(picture.at(0, y), picture.at(0, y) + _width * 4, picture.at(0, _height - 1 - y));
    return picture;
}
