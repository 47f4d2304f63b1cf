#include "engine/text/glyph_rasteriser.h"

#include <ft2build.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace {
// The outline of a stroke around a shape. FreeType allocates it.
struct Stroke {
    FT_Library library;
    FT_Outline outline{};

    Stroke(FT_Library library, FT_Stroker stroker, const FT_Outline& around, float width) : library(library) {
        FT_Stroker_Set(stroker, FT_Fixed(width * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        unsigned points = 0, contours = 0;
        if (FT_Stroker_ParseOutline(stroker, const_cast<FT_Outline*>(&around), false) ||
            FT_Stroker_GetCounts(stroker, &points, &contours) ||
            FT_Outline_New(library, points, FT_Int(contours), &outline))
            return;
        outline.n_points = outline.n_contours = 0;
        FT_Stroker_Export(stroker, &outline);
    }
    Stroke(const Stroke&) = delete;
    ~Stroke() { FT_Outline_Done(library, &outline); }
};

// The bounding box of an outline, in whole pixels.
struct PixelBox {
    int left, bottom, width, height;

    explicit PixelBox(const FT_Outline& outline) {
        FT_BBox box;
        FT_Outline_Get_CBox(&outline, &box);
        left = int(std::floor(box.xMin / 64.));
        bottom = int(std::floor(box.yMin / 64.));
        width = int(std::ceil(box.xMax / 64.)) - left;
        height = int(std::ceil(box.yMax / 64.)) - bottom;
    }
};

// The coverage of each pixel, from 0 to 255, top row first.
struct Ink {
    PixelBox box;
    std::vector<unsigned char> pixels;

    explicit Ink(const PixelBox& box) : box(box), pixels(size_t(box.width) * box.height) {}

    void add(FT_Library library, FT_Outline& outline) {
        std::vector<unsigned char> more(pixels.size());
        FT_Bitmap bitmap{};
        bitmap.width = box.width;
        bitmap.rows = box.height;
        bitmap.pitch = box.width;
        bitmap.buffer = more.data();
        bitmap.num_grays = 256;
        bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
        FT_Outline_Translate(&outline, -box.left * 64, -box.bottom * 64);
        FT_Outline_Get_Bitmap(library, &outline, &bitmap);
        for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = 255 - (255 - pixels[i]) * (255 - more[i]) / 255;
    }

    // Dilates the covered area by this many pixels.
    void grow(float distance) {
        const std::vector<unsigned char> before = pixels;
        const auto isInside = [&](int x, int y) { return before[size_t(y) * box.width + x] > 127; };
        const int reach = int(distance);
        for (int y = 1; y < box.height - 1; ++y) {
            for (int x = 1; x < box.width - 1; ++x) {
                const bool isEdge = isInside(x, y) && !(isInside(x - 1, y) && isInside(x + 1, y) &&
                                                        isInside(x, y - 1) && isInside(x, y + 1));
                if (!isEdge) continue;
                for (int up = -reach; up <= reach; ++up) {
                    const int half = int(std::sqrt(distance * distance - float(up * up)));
                    const int row = y + up, first = std::max(x - half, 0), last = std::min(x + half, box.width - 1);
                    if (row >= 0 && row < box.height)
                        std::fill_n(&pixels[size_t(row) * box.width + first], last - first + 1, 255);
                }
            }
        }
    }
};
}  // namespace

GlyphRasteriser::GlyphRasteriser(hb_face_t* font) {
    hb_blob_t* file = hb_face_reference_blob(font);
    unsigned size;
    const char* data = hb_blob_get_data(file, &size);
    if (FT_Init_FreeType(&_library) == 0) {
        FT_New_Memory_Face(_library, reinterpret_cast<const FT_Byte*>(data), size, hb_face_get_index(font), &_face);
        FT_Stroker_New(_library, &_stroker);
    }
    hb_blob_destroy(file);  // the font keeps its own reference to the file
}

GlyphRasteriser::~GlyphRasteriser() {
    if (_stroker) FT_Stroker_Done(_stroker);
    if (_face) FT_Done_Face(_face);
    if (_library) FT_Done_FreeType(_library);
}

GlyphPicture GlyphRasteriser::draw(unsigned glyph, const GlyphLook& look, float unit) const {
    if (!_face || FT_Load_Glyph(_face, glyph, FT_LOAD_NO_SCALE) || _face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return {};
    FT_Outline& shape = _face->glyph->outline;
    if (shape.n_points == 0) return {};
    const float scale = look.size * unit * 64 * 65536;  // from font units to 1/64 pixels, in 16.16 fixed point
    const FT_Matrix matrix{FT_Fixed(scale), look.isItalic ? FT_Fixed(scale * slant) : 0, 0, FT_Fixed(scale)};
    FT_Outline_Transform(&shape, &matrix);
    FT_Outline_Translate(&shape, FT_Pos(look.shift * 64), 0);

    // A stroke covers both sides of the letter's edge, so the letter and the stroke together form the larger letter.
    std::optional<Stroke> stroke;
    if (look.outline > 0) stroke.emplace(_library, _stroker, shape, look.outline);
    Ink ink(PixelBox(stroke ? stroke->outline : shape));
    ink.add(_library, shape);
    if (stroke) {
        // Fill the gaps that a wide stroke leaves where the edge curves tightly.
        if (look.outline > 2) ink.grow(look.outline - 1);
        ink.add(_library, stroke->outline);
    }

    Picture picture(ink.box.width, ink.box.height);
    for (size_t i = 0; i < ink.pixels.size(); ++i) {
        const unsigned char white[] = {255, 255, 255, ink.pixels[i]};
        std::copy_n(white, 4, &picture.pixels[i * 4]);
    }
    return {std::move(picture), {float(ink.box.left), float(ink.box.bottom)}};
}
