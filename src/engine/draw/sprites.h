#pragma once
#include <map>
#include <string>
#include <string_view>

struct Picture;

// A picture of the interface: an SVG or PNG file of the content.
struct Sprite {
    std::string path;                // empty when there is no such file
    float width = 0, height = 0;     // canvas units, as the file tells them
    // When it is stretched, borders of these widths keep their size. All 0: it is stretched as a whole.
    float left = 0, top = 0, right = 0, bottom = 0;

    bool isSliced() const { return left + top + right + bottom > 0; }
};

// The pictures of the interface by name. What is missing or damaged is logged once and shown as a loud checkerboard.
class Sprites {
public:
    explicit Sprites(std::string folder);  // that holds the files and slices.json

    // The reference stays good as long as this object.
    const Sprite& find(std::string_view name);
    // Its pixels at a size of its own proportions.
    Picture draw(const Sprite& sprite, int width, int height);

private:
    Sprite read(const std::string& name) const;

    std::string _folder;
    std::map<std::string, Sprite, std::less<>> _sprites;
};
