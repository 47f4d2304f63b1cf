#include "engine/draw/texture.h"

#include <GLES3/gl3.h>

#include <utility>

#include "engine/draw/picture.h"

Texture::Texture(int width, int height, TextureFormat format, TextureOptions options)
    : _width(width), _height(height), _format(format), _shrinks(options.shrinks) {
    int levels = 1;
    if (options.shrinks)
        while ((width | height) >> levels) ++levels;
    glGenTextures(1, &_id);
    glBindTexture(GL_TEXTURE_2D, _id);
    GLenum kind = format == TextureFormat::Rgba   ? GL_RGBA8
                  : format == TextureFormat::Grey ? GL_R8
                                                  : GL_DEPTH_COMPONENT24;
    glTexStorage2D(GL_TEXTURE_2D, levels, kind, width, height);

    GLint filter = options.smooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, options.shrinks ? GL_LINEAR_MIPMAP_LINEAR : filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    GLint edge = options.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    if (format == TextureFormat::Depth)
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
}

Texture::Texture(const Picture& picture, TextureOptions options)
    : Texture(picture.width, picture.height, TextureFormat::Rgba, options) {
    write(0, 0, picture.width, picture.height, picture.pixels.data());
}

Texture::Texture(Texture&& other) noexcept { *this = std::move(other); }

Texture& Texture::operator=(Texture&& other) noexcept {
    std::swap(_id, other._id);
    std::swap(_width, other._width);
    std::swap(_height, other._height);
    std::swap(_format, other._format);
    std::swap(_shrinks, other._shrinks);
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
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, _format == TextureFormat::Grey ? GL_RED : GL_RGBA,
                    GL_UNSIGNED_BYTE, pixels);
    if (_shrinks) glGenerateMipmap(GL_TEXTURE_2D);
}
