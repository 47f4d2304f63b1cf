#include "engine/text/font.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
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

// Whole pixels that surround an outline.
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
}  // namespace

// Adds the outline's ink to `picture`, whose lower left corner lies at `box`.
static void fill(FT_Library library, FT_Outline& outline, const PixelBox& box, Picture& picture) {
    std::vector<unsigned char> ink(size_t(box.width) * box.height);
    FT_Bitmap bitmap{};
    bitmap.width = box.width;
    bitmap.rows = box.height;
    bitmap.pitch = box.width;
    bitmap.buffer = ink.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Translate(&outline, -box.left * 64, -box.bottom * 64);
    FT_Outline_Get_Bitmap(library, &outline, &bitmap);
    for (size_t i = 0; i < ink.size(); ++i) {
        unsigned char* pixel = &picture.pixels[i * 4];
        pixel[0] = pixel[1] = pixel[2] = 255;
        pixel[3] = 255 - (255 - pixel[3]) * (255 - ink[i]) / 255;
    }
}

Font::Font(const std::string& path, int face, float scale) : _scale(scale) {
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
    const Rect upright{box.x * _unit, box.y * _unit, box.width * _unit, box.height * _unit};
    if (!isItalic) return upright;
    return {upright.x + upright.y * slant, upright.y, upright.width + upright.height * slant, upright.height};
}

Picture Font::draw(unsigned glyph, const GlyphLook& look, Vec2& corner) const {
    if (!_pen) _pen = std::make_unique<Pen>(_face);
    FT_Outline* shape = _pen->load(glyph, _unit, look);
    if (!shape) return {};
    if (look.outline <= 0) {
        PixelBox box(*shape);
        Picture picture(box.width, box.height);
        corner = {float(box.left), float(box.bottom)};
        fill(_pen->library, *shape, box, picture);
        return picture;
    }
    // The stroke runs along both sides of the edge; with the letter itself it gives the grown shape without holes.
    Stroke stroke(_pen->library, _pen->stroker, *shape, look.outline);
    PixelBox box(stroke.outline);
    Picture picture(box.width, box.height);
    corner = {float(box.left), float(box.bottom)};
    fill(_pen->library, stroke.outline, box, picture);
    fill(_pen->library, *shape, box, picture);
    return picture;
}
