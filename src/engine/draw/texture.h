#pragma once

struct Picture;

enum class TextureFormat {
    Color,
    Bytes,  // four bytes of data that are not a colour; their order is kept
    Grey,
    Depth,
};

struct TextureOptions {
    bool smooth = true;    // linear filtering instead of nearest
    bool repeat = false;   // the texture is repeated beyond its edges
    bool mipmaps = false;  // for images that are drawn scaled down
};

// A 2D texture on the graphics card.
class Texture {
public:
    Texture() = default;
    Texture(int width, int height, TextureFormat format = TextureFormat::Color, TextureOptions options = {});
    explicit Texture(const Picture& picture, TextureOptions options = {});
    Texture(Texture&& other) noexcept;
    Texture& operator=(Texture&& other) noexcept;
    ~Texture();

    int width() const { return _width; }
    int height() const { return _height; }
    unsigned id() const { return _id; }

    void bind(int unit) const;
    // Replaces part of the texture. `pixels` holds tightly packed rows from top to bottom. Each pixel has one byte for
    // a Grey texture, and four for Color (RGBA) and Bytes. A Depth texture cannot be written.
    void write(int x, int y, int width, int height, const void* pixels);

private:
    unsigned _id = 0;
    int _width = 0, _height = 0;
    TextureFormat _format = TextureFormat::Color;
    bool _hasMipmaps = false;
};
