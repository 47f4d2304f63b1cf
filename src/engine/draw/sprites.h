#pragma once
#include <array>
#include <map>
#include <string>
#include <string_view>

struct Picture;

// A picture of the interface: an SVG or PNG file of the content.
struct Sprite {
    static constexpr float largest = 2560;  // pixels on either side

    std::string path;  // empty when there is none that can be drawn
    bool isVector = false;
    // As the file tells it, in canvas units.
    float width = 100, height = 100;
    // When it is stretched, borders of these widths keep their size. All 0: it is stretched as a whole.
    float left = 0, top = 0, right = 0, bottom = 0;

    bool isSliced() const { return left + top + right + bottom > 0; }
};

// The pictures of the interface, by address. One that is missing or damaged is logged once and drawn as a loud
// checkerboard.
class Sprites {
public:
    Sprites();

    // The reference stays good as long as this object. Only the file's beginning is looked at.
    const Sprite& find(std::string_view address);
    // Its pixels; the size should have its own proportions.
    Picture draw(const Sprite& sprite, int width, int height);
    // The same in two steps, of which the first may be done on any thread.
    static Picture read(const Sprite& sprite, int width, int height);
    Picture orCheckerboard(Picture read, const Sprite& sprite, int width, int height);

private:
    std::map<std::string, Sprite, std::less<>> _sprites;
    std::map<std::string, std::array<float, 4>> _slices;
};
