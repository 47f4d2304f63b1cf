#include "engine/draw/texture.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <GLES2/gl2ext.h>  // needs the OpenGL header above

#include <cstdint>
#include <utility>
#include <vector>

#include "engine/draw/picture.h"

// Returns whether textures can be stored as BGRA, the channel order of windows. Mesa's software renderer draws images
// several times faster if textures and render targets both use it.
static bool supportsBgra() {
    static const bool isSupported = SDL_GL_ExtensionSupported("GL_EXT_texture_format_BGRA8888");
    return isSupported;
}

static GLenum formatOf(TextureFormat format) {
    switch (format) {
        case TextureFormat::Color:
        case TextureFormat::Bytes: return GL_RGBA8;
        case TextureFormat::Grey: return GL_R8;
        case TextureFormat::Depth: return GL_DEPTH_COMPONENT16;
    }
    return 0;
}

Texture::Texture(int width, int height, TextureFormat format, TextureOptions options)
    : _width(width), _height(height), _format(format), _hasMipmaps(options.mipmaps) {
    int levels = 1;
    if (options.mipmaps)
        while ((width | height) >> levels) ++levels;
    glGenTextures(1, &_id);
    glBindTexture(GL_TEXTURE_2D, _id);
    if (format == TextureFormat::Color && supportsBgra())
        glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, width, height, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
    else
        glTexStorage2D(GL_TEXTURE_2D, levels, formatOf(format), width, height);

    GLint filter = options.smooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, options.mipmaps ? GL_LINEAR_MIPMAP_LINEAR : filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    GLint edge = options.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    if (format == TextureFormat::Depth)
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
}

Texture::Texture(const Picture& picture, TextureOptions options)
    : Texture(picture.width, picture.height, TextureFormat::Color, options) {
    write(0, 0, picture.width, picture.height, picture.pixels.data());
}

Texture::Texture(Texture&& other) noexcept { *this = std::move(other); }

Texture& Texture::operator=(Texture&& other) noexcept {
    std::swap(_id, other._id);
    std::swap(_width, other._width);
    std::swap(_height, other._height);
    std::swap(_format, other._format);
    std::swap(_hasMipmaps, other._hasMipmaps);
    return *this;
}

Texture::~Texture() {
    if (_id) glDeleteTextures(1, &_id);
}

void Texture::bind(int unit) const {
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, _id);
}

void Texture::write(int x, int y, int width, int height, const void* pixels) {
    glBindTexture(GL_TEXTURE_2D, _id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    GLenum order = _format == TextureFormat::Grey ? GL_RED : GL_RGBA;
    std::vector<uint32_t> bgra;
    if (_format == TextureFormat::Color && supportsBgra()) {
        order = GL_BGRA_EXT;
        const auto* colors = static_cast<const uint32_t*>(pixels);
        bgra.assign(colors, colors + size_t(width) * size_t(height));
        for (uint32_t& c : bgra) c = (c & 0xff00ff00) | (c >> 16 & 0xff) | (c & 0xff) << 16;
        pixels = bgra.data();
    }
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, order, GL_UNSIGNED_BYTE, pixels);
    if (_hasMipmaps) glGenerateMipmap(GL_TEXTURE_2D);
}
