#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/math.h"

struct Picture;

// What a part of an atlas shows: a sprite, or a glyph of a font, at one size.
struct AtlasKey {
    const void* source = nullptr;
    unsigned glyph = 0;
    unsigned short width = 0, height = 0;  // for a glyph, the size of the font and the width of the outline
    unsigned char shift = 0;
    bool isItalic = false;
    friend bool operator==(const AtlasKey&, const AtlasKey&) = default;
};

// A texture that many pictures share. Whoever draws it holds it.
struct AtlasPage : std::enable_shared_from_this<AtlasPage> {
    struct Shelf {
        int y, height, end;
    };
    Texture texture;
    std::vector<Shelf> shelves;
    long lastUse = 0;

    AtlasPage(int width, int height);
    bool reserve(int width, int height, int& x, int& y);
    Rect area(int x, int y, int width, int height) const;  // as shares of the page, with y up
    Rect white() const { return area(2, 2, 0, 0); }        // the first pixels of every page are white
};

struct AtlasPart {
    AtlasPage* page = nullptr;
    int x = 0, y = 0, width = 0, height = 0;  // pixels of the page
    Vec2 corner;                              // of a glyph, seen from its place on the base line

    Rect area() const { return page->area(x, y, width, height); }
};

// Small pictures in few textures, so that one draw call shows many of them. When there are more textures than usual,
// the one that was least needed of those that nobody holds is given up, and its pictures are drawn anew if wanted.
class Atlas {
public:
    const AtlasPart* find(const AtlasKey& key);  // null: not there, or not any more
    const AtlasPart& add(const AtlasKey& key, const Picture& picture, Vec2 corner = {});
    AtlasPage& anyPage();

private:
    struct Hash {
        size_t operator()(const AtlasKey& key) const;
    };
    AtlasPage& addPage(int width, int height);
    void giveUpPage();

    std::unordered_map<AtlasKey, AtlasPart, Hash> _parts;
    std::vector<std::shared_ptr<AtlasPage>> _pages;
    long _uses = 0;
};
