#include "engine/text/font.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/draw/picture.h"

static constexpr float slant = 0.2f;  // of letters for which no italic font exists

// FreeType's side of a font: it turns outlines into pixels, while HarfBuzz measures and shapes.
struct Font::Pen {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Stroker stroker = nullptr;

    explicit Pen(hb_face_t* source) {
        hb_blob_t* file = hb_face_reference_blob(source);
        unsigned size;
        const char* data = hb_blob_get_data(file, &size);
        if (FT_Init_FreeType(&library) == 0) {
            FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(data), size, hb_face_get_index(source), &face);
            FT_Stroker_New(library, &stroker);
        }
        hb_blob_destroy(file);  // `source` still holds it
    }
    Pen(const Pen&) = delete;
    ~Pen() {
        if (stroker) FT_Stroker_Done(stroker);
        if (face) FT_Done_Face(face);
        if (library) FT_Done_FreeType(library);
    }

    // The shape in 1/64 pixels; null where there is none.
    FT_Outline* load(unsigned glyph, float unit, const GlyphLook& look) const {
        if (!face || FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
            return nullptr;
        FT_Outline* shape = &face->glyph->outline;
        const float scale = look.size * unit * 64 * 65536;
        const FT_Matrix matrix{FT_Fixed(scale), look.isItalic ? FT_Fixed(scale * slant) : 0, 0, FT_Fixed(scale)};
        FT_Outline_Transform(shape, &matrix);
        FT_Outline_Translate(shape, FT_Pos(look.shift * 64), 0);
        return shape->n_points ? shape : nullptr;
    }
};

namespace {
// An outline that FreeType allocated.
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

// The whole pixels that an outline touches.
struct PixelBox {
    int left, bottom, width, height;

    explicit PixelBox(const FT_Outline& outline) {
        FT_BBox box;
        FT_Outline_Get_CBox(&outline, &box);
        left = int(std::floor(box.xMin / 64.)) ;
        bottom = int(std::floor(box.yMin / 64.));
        width = int(std::ceil(box.xMax / 64.)) - left;
        height = int(std::ceil(box.yMax / 64.)) - bottom;
    }
};

// How much of each pixel is covered, from 0 to 255; the first row is the highest.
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
        for (size_t i = 0; i < pixels.size(); ++i)
            pixels[i] = 255 - (255 - pixels[i]) * (255 - more[i]) / 255;
    }

    // Covers all that lies this close to what is covered already.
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

Font::Font(const std::string& path, int face, float scale, float growth) : _growth(growth) {
    hb_blob_t* file = hb_blob_create_from_file(path.c_str());
    _face = hb_face_create(file, face);
    hb_blob_destroy(file);
    _font = hb_font_create(_face);
    _buffer = hb_buffer_create();
    _works = hb_face_get_glyph_count(_face) > 0;
    _unit = scale / float(std::max(1u, hb_face_get_upem(_face)));
    hb_codepoint_t letter;
    if (hb_font_get_nominal_glyph(_font, 'H', &letter)) _middle = box(letter).center().y;
}

Font::~Font() {
    hb_buffer_destroy(_buffer);
    hb_font_destroy(_font);
    hb_face_destroy(_face);
}

// Control characters, spaces of all widths and marks that only guide the layout.
static bool hasNoInk(char32_t c) {
    return c <= ' ' || c == 0xA0 || c == 0xAD || (c >= 0x2000 && c < 0x2010) || (c >= 0x2028 && c < 0x2030) ||
           c == 0x2060 || c == 0x3000 || (c >= 0xFE00 && c < 0xFE10) || c == 0xFEFF;
}

bool Font::has(char32_t character) const {
    hb_codepoint_t glyph;
    return hasNoInk(character) || hb_font_get_nominal_glyph(_font, character, &glyph);
}

const std::vector<ShapedGlyph>& Font::shape(std::u32string_view text, bool rightToLeft) const {
    // Ligatures would leave characters without a shape of their own.
    static constexpr hb_feature_t features[] = {
        {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END},
        {HB_TAG('c', 'l', 'i', 'g'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END}};
    hb_buffer_clear_contents(_buffer);
    hb_buffer_set_cluster_level(_buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
    hb_buffer_add_utf32(_buffer, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()), 0, int(text.size()));
    hb_buffer_set_direction(_buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(_buffer);
    hb_shape(_font, _buffer, features, 2);

    unsigned count;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(_buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(_buffer, &count);
    _shaped.clear();
    for (unsigned i = 0; i < count; ++i)
        _shaped.push_back({glyphs[i].codepoint, int(glyphs[i].cluster), places[i].x_advance * _unit,
                           {places[i].x_offset * _unit, places[i].y_offset * _unit}});
    return _shaped;
}

Rect Font::box(unsigned glyph, bool isItalic) const {
    if (_boxes.empty()) _boxes.resize(hb_face_get_glyph_count(_face));
    if (glyph >= _boxes.size()) return {};
    Box& box = _boxes[glyph];
    if (box.width < 0) {
        hb_glyph_extents_t ink{};
        hb_font_get_glyph_extents(_font, glyph, &ink);
        box = {short(ink.x_bearing), short(ink.y_bearing + ink.height), short(ink.width), short(-ink.height)};
    }
    if (box.width == 0) return {};
    const Rect upright{box.x * _unit - _growth, box.y * _unit - _growth, box.width * _unit + 2 * _growth,
                       box.height * _unit + 2 * _growth};
    if (!isItalic) return upright;
    return {upright.x + upright.y * slant, upright.y, upright.width + upright.height * slant, upright.height};
}

Picture Font::draw(unsigned glyph, const GlyphLook& look, Vec2& corner) const {
    if (!_pen) _pen = std::make_unique<Pen>(_face);
    FT_Outline* shape = _pen->load(glyph, _unit, look);
    if (!shape) return {};
    // A stroke covers both sides of the letter's edge; together they are the larger letter.
    const float growth = look.outline + _growth * look.size;
    std::optional<Stroke> stroke;
    if (growth > 0) stroke.emplace(_pen->library, _pen->stroker, *shape, growth);
    Ink ink(PixelBox(stroke ? stroke->outline : *shape));
    ink.add(_pen->library, *shape);
    if (stroke) {
        // Where the edge bends more than the stroke is wide, the stroke leaves a gap.
        if (growth > 2) ink.grow(growth - 1);
        ink.add(_pen->library, stroke->outline);
    }

    Picture picture(ink.box.width, ink.box.height);
    for (size_t i = 0; i < ink.pixels.size(); ++i) {
        const unsigned char white[] = {255, 255, 255, ink.pixels[i]};
        std::copy_n(white, 4, &picture.pixels[i * 4]);
    }
    corner = {float(ink.box.left), float(ink.box.bottom)};
    return picture;
}
