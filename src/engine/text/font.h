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

// A glyph of a shaped text, and where the next one begins. Lengths are relative to the font size.
struct ShapedGlyph {
    unsigned glyph = 0;
    int character = 0;  // the index of the glyph's character in the shaped text
    float advance = 0;
    Vec2 offset;
};

// A font from a file. If the file cannot be read, the font has no characters.
class Font {
public:
    // `face` is the font's index in a font collection. All glyphs are drawn at `scale` times the requested size.
    // `growth` makes them bolder: it is the thickness added on all sides, relative to the requested size.
    Font(const std::string& path, int face, float scale, float growth);
    ~Font();
    Font(const Font&) = delete;

    bool works() const { return _works; }
    // The height of a line's visual centre above the baseline, relative to the font size.
    float middle() const { return _middle; }

    bool has(char32_t character) const;  // also true for spaces and other invisible characters
    // Returns the glyphs of a text, with kerning. There is one per character wherever the script allows it. The result
    // is valid until the next call.
    const std::vector<ShapedGlyph>& shape(std::u32string_view text, bool rightToLeft) const;
    // Returns a glyph's bounding box. The origin is on the baseline, and lengths are relative to the font size.
    Rect box(unsigned glyph, bool isItalic = false) const;
    // Rasterises a glyph; see GlyphRasteriser. Thread-safe.
    GlyphPicture draw(unsigned glyph, GlyphLook look) const;

private:
    struct Box {
        short x = 0, y = 0, width = -1, height = 0;
    };

    hb_face_t* _face;
    hb_font_t* _font;
    hb_buffer_t* _buffer;
    // The rasterisers are created on demand. Those of a Chinese font take 1 MB each, so there are only a few.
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
