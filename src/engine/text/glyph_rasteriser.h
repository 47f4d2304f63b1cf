#pragma once
#include "engine/draw/picture.h"
#include "engine/math/math.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct FT_StrokerRec_;
struct hb_face_t;

// How to rasterise a glyph.
struct GlyphLook {
    float size = 0;     // the size of the font, in pixels
    float outline = 0;  // how far the shape grows on all sides, in pixels
    float shift = 0;    // subpixel offset to the right, in pixels
    bool isItalic = false;
};

// A rasterised glyph, white on a transparent background. Empty if the glyph is invisible, like a space.
struct GlyphPicture {
    Picture picture;
    Vec2 corner;  // the picture's lower left corner in pixels, relative to the glyph's origin on the baseline
};

// Rasterises the glyphs of a font with FreeType.
class GlyphRasteriser {
public:
    static constexpr float slant = 0.2f;  // the horizontal offset of synthesised italics per unit of height

    explicit GlyphRasteriser(hb_face_t* font);  // the font must outlive the rasteriser
    ~GlyphRasteriser();
    GlyphRasteriser(const GlyphRasteriser&) = delete;

    // `unit` is the size of one font design unit, relative to the font size.
    GlyphPicture draw(unsigned glyph, const GlyphLook& look, float unit) const;

private:
    FT_LibraryRec_* _library = nullptr;
    FT_FaceRec_* _face = nullptr;
    FT_StrokerRec_* _stroker = nullptr;
};
