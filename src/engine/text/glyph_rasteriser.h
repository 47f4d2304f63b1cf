#pragma once
#include "engine/draw/picture.h"
#include "engine/math/math.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct FT_StrokerRec_;
struct hb_face_t;

// How a glyph is drawn into pixels.
struct GlyphLook {
    float size = 0;     // the size of the font, in pixels
    float outline = 0;  // how far the shape grows on all sides, in pixels
    float shift = 0;    // how far the glyph moves to the right, less than one pixel
    bool isItalic = false;
};

// The picture of a glyph, white on transparent pixels; empty for a glyph without ink.
struct GlyphPicture {
    Picture picture;
    Vec2 corner;  // the picture's lower left corner in pixels, measured from the glyph's place on the base line
};

// Turns the outlines of a font into pixels.
class GlyphRasteriser {
public:
    static constexpr float slant = 0.2f;  // the slant of letters that have no italic font

    explicit GlyphRasteriser(hb_face_t* font);  // the font must outlive the rasteriser
    ~GlyphRasteriser();
    GlyphRasteriser(const GlyphRasteriser&) = delete;

    // `unit` is the size of the font's own unit, as a share of the font's size.
    GlyphPicture draw(unsigned glyph, const GlyphLook& look, float unit) const;

private:
    FT_LibraryRec_* _library = nullptr;
    FT_FaceRec_* _face = nullptr;
    FT_StrokerRec_* _stroker = nullptr;
};
