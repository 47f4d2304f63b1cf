#pragma once
#include <array>
#include <map>
#include <string>
#include <string_view>

struct Picture;

// A 2D image from an SVG or PNG file in content/.
struct Sprite {
    static constexpr float largest = 2560;  // maximum width and height, in pixels

    std::string path;  // empty when the file is missing or damaged
    bool isVector = false;
    // The size that the file states, in canvas units.
    float width = 100, height = 100;
    // Nine-slice borders: they keep their size when the sprite is stretched. If all are 0, it is stretched as a whole.
    float left = 0, top = 0, right = 0, bottom = 0;

    bool isSliced() const { return left + top + right + bottom > 0; }
};

// Loads sprites by their address. A missing or damaged sprite is logged once, and drawn as a magenta checkerboard.
class SpriteLibrary {
public:
    SpriteLibrary();

    // Finds a sprite, and reads its size from the file without drawing it. The reference stays valid as long as this
    // object exists.
    const Sprite& find(std::string_view address);
    // Renders a vector sprite at this size, which should match its aspect ratio. PNG sprites keep their own size.
    Picture draw(const Sprite& sprite, int width, int height);
    // These are the two steps of `draw`. The first one, `read`, may be called on any thread.
    static Picture read(const Sprite& sprite, int width, int height);
    Picture orCheckerboard(Picture read, const Sprite& sprite, int width, int height);

private:
    std::map<std::string, Sprite, std::less<>> _sprites;
    std::map<std::string, std::array<float, 4>> _slices;
};
