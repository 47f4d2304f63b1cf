#pragma once
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/math.h"

class GlyphRasteriser;
struct GlyphLook;
struct GlyphPicture;
struct hb_buffer_t;
struct hb_face_t;
struct hb_font_t;

// A character's shape in a font, and where the next character begins. Lengths are shares of the font's size.
struct ShapedGlyph {
    unsigned glyph = 0;
    int character = 0;  // the index of the glyph's character in the shaped text
    float advance = 0;
    Vec2 offset;
};

// One font file, kept open. A file that cannot be read gives a font without characters.
class Font {
public:
    // `face` selects one font of a collection. All letters are drawn `scale` times as large as the requested size, and
    // thicker by `growth` on all sides, as a share of that size.
    Font(const std::string& path, int face, float scale, float growth);
    ~Font();
    Font(const Font&) = delete;

    bool works() const { return _works; }
    // The height above the base line at which a line of text looks centred.
    float middle() const { return _middle; }

    bool has(char32_t character) const;  // also true for spaces and the like, which need no shape
    // Returns the glyphs of a text: kerned, and one for each character wherever the script allows it. The result is
    // valid until the next call.
    const std::vector<ShapedGlyph>& shape(std::u32string_view text, bool rightToLeft) const;
    // Returns the area that a glyph's ink covers, measured from the glyph's place on the base line.
    Rect box(unsigned glyph, bool isItalic = false) const;
    // Draws a glyph as GlyphRasteriser does. May be called on any thread.
    GlyphPicture draw(unsigned glyph, GlyphLook look) const;

private:
    struct Box {
        short x = 0, y = 0, width = -1, height = 0;
    };

    hb_face_t* _face;
    hb_font_t* _font;
    hb_buffer_t* _buffer;
    // Each rasteriser is made when it is first needed. Those of a Chinese font take 1 MB each, so there are only a few.
    struct SharedRasteriser {
        std::mutex turn;
        std::unique_ptr<GlyphRasteriser> rasteriser;
    };
    mutable SharedRasteriser _rasterisers[3];
    mutable std::vector<ShapedGlyph> _shaped;
    mutable std::vector<Box> _boxes;
    bool _works;
    float _unit, _growth, _middle = 0;
};
