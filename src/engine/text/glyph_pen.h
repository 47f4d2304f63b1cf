#pragma once
#include "engine/draw/picture.h"
#include "engine/math/math.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct FT_StrokerRec_;
struct hb_face_t;

// How a glyph is drawn into pixels.
struct GlyphLook {
    float size = 0;     // of the font, in pixels
    float outline = 0;  // how far the shape grows on all sides, in pixels
    float shift = 0;    // to the right, below one pixel
    bool isItalic = false;
};

// White ink on nothing; empty where there is no ink.
struct GlyphPicture {
    Picture picture;
    Vec2 corner;  // the lower left one, in pixels, seen from the glyph's place on the base line
};

// Turns the outlines of a font into pixels.
class GlyphPen {
public:
    static constexpr float slant = 0.2f;  // of letters for which no italic font exists

    explicit GlyphPen(hb_face_t* font);  // which must outlive it
    ~GlyphPen();
    GlyphPen(const GlyphPen&) = delete;

    // `unit` is the size of the font's own unit, as a share of the size.
    GlyphPicture draw(unsigned glyph, const GlyphLook& look, float unit) const;

private:
    FT_LibraryRec_* _library = nullptr;
    FT_FaceRec_* _face = nullptr;
    FT_StrokerRec_* _stroker = nullptr;
};
