#include "engine/text/font.h"

#include <hb-ot.h>
#include <hb.h>

#include <algorithm>

#include "engine/text/glyph_rasteriser.h"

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
    for (SharedRasteriser& each : _rasterisers) each.rasteriser.reset();  // first, because they read the face's file
    hb_buffer_destroy(_buffer);
    hb_font_destroy(_font);
    hb_face_destroy(_face);
}

// Returns whether a character is invisible: control characters, spaces, marks that only guide the layout, and the
// placeholder for an inline sprite.
static bool hasNoInk(char32_t c) {
    return c <= ' ' || c == 0xA0 || c == 0xAD || (c >= 0x2000 && c < 0x2010) || (c >= 0x2028 && c < 0x2030) ||
           c == 0x2060 || c == 0x3000 || (c >= 0xFE00 && c < 0xFE10) || c == 0xFEFF || c == 0xFFFC;
}

// An empty glyph does not count, because some fonts have one for characters that they lack.
bool Font::has(char32_t character) const {
    hb_codepoint_t glyph;
    return hasNoInk(character) || (hb_font_get_nominal_glyph(_font, character, &glyph) && box(glyph).width > 0);
}

const std::vector<ShapedGlyph>& Font::shape(std::u32string_view text, bool rightToLeft) const {
    // Ligatures are disabled because they would merge several characters into one glyph.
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
        _shaped.push_back({glyphs[i].codepoint,
                           int(glyphs[i].cluster),
                           places[i].x_advance * _unit,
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
    return {upright.x + upright.y * GlyphRasteriser::slant, upright.y,
            upright.width + upright.height * GlyphRasteriser::slant, upright.height};
}

GlyphPicture Font::draw(unsigned glyph, GlyphLook look) const {
    SharedRasteriser* free = nullptr;
    std::unique_lock<std::mutex> turn;
    for (SharedRasteriser& each : _rasterisers) {
        turn = std::unique_lock(each.turn, std::try_to_lock);
        if (!turn) continue;
        free = &each;
        break;
    }
    if (!free) {  // all rasterisers are in use by other threads: wait for the first one
        free = &_rasterisers[0];
        turn = std::unique_lock(free->turn);
    }
    if (!free->rasteriser) free->rasteriser = std::make_unique<GlyphRasteriser>(_face);
    look.outline += _growth * look.size;
    return free->rasteriser->draw(glyph, look, _unit);
}
