#include "engine/draw/painter.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <string_view>
#include <utility>

#include "engine/base/parallel_for.h"
#include "engine/draw/bounding_box.h"
#include "engine/draw/sprites.h"
#include "engine/draw/target.h"
#include "engine/text/font.h"
#include "engine/text/glyph_rasteriser.h"
#include "engine/text/layout.h"

static constexpr float largestLetter = 1000;  // pixels
// A vector sprite is rasterised at up to twice its original size, or up to this length in pixels if that is more.
static constexpr float largestExact = 400;

// Returns the atlas key of a glyph. Its size and shift are stored in 1/4 pixels, its outline in 1/8 pixels.
static AtlasKey keyOf(const TextCharacter& character, const GlyphLook& look) {
    return {.source = character.font,
            .glyph = character.glyph,
            .width = static_cast<unsigned short>(look.size * 4),
            .height = static_cast<unsigned short>(look.outline * 8),
            .shift = static_cast<unsigned char>(look.shift * 4),
            .isItalic = look.isItalic};
}
static GlyphLook lookOf(const AtlasKey& key) {
    return {.size = key.width / 4.f, .outline = key.height / 8.f, .shift = key.shift / 4.f, .isItalic = key.isItalic};
}

// Halves a picture until it fits. A PNG may have far more pixels than are shown, and would otherwise look jagged.
static Picture fitted(Picture picture, const AtlasKey& key) {
    while (picture.width > key.width) picture = picture.halved();
    return picture;
}

// Sprites and glyphs that are being created on other threads.
struct Painter::Making {
    struct Made {
        PaddedPicture picture;
        Vec2 corner;
    };
    explicit Making(std::vector<Wanted> list) : wanted(std::move(list)), made(wanted.size()) {
        work.begin(wanted.size(), *this);
    }
    void operator()(size_t i) const {
        const auto& [key, sprite] = wanted[i];
        if (sprite) {
            made[i].picture = fitted(SpriteLibrary::read(*sprite, key.width, key.height), key);
        } else {
            const GlyphPicture glyph = static_cast<const Font*>(key.source)->draw(key.glyph, lookOf(key));
            made[i] = {glyph.picture, glyph.corner};
        }
    }

    const std::vector<Wanted> wanted;
    mutable std::vector<Made> made;
    ParallelJob work;
};

Painter::Painter(SpriteLibrary& sprites) : _sprites(sprites) {
    // Warm up the mask shader. The driver compiles a shader on its first draw call, which would stall the first panel
    // with a mask.
    Drawing masked;
    begin(masked, 1);
    masked._masks.emplace_back();
    _limits.back().mask = 0;
    fill({0, 0, 1, 1}, {});
    end();
    draw(masked, RenderTarget(1, 1));
}

Painter::~Painter() = default;

void Painter::draw(const Drawing& drawing, const RenderTarget& target) {
    const Rect all{0, 0, float(target.width()), float(target.height())};
    draw(drawing, target, {&all, 1});
}

void Painter::draw(const Drawing& drawing, const RenderTarget& target, std::span<const Rect> areas) {
    _renderer.draw(drawing, _atlas.texture(), target, areas);
}

void Painter::begin(Drawing& drawing, float unit) {
    _drawing = &drawing;
    _vertices.clear();
    _indexes.clear();
    _limits.assign(1, {});
    _unit = unit;
    _alpha = 1;
    _depth = 0;
    drawing._batches.clear();
    drawing._masks.clear();
    drawing._solid = {};
    // Hold the drawing's previous bands until `end`. Otherwise the atlas could put another image in the same position,
    // and `end` would miss the change.
    std::ranges::move(drawing._held, std::back_inserter(_heldBefore));
    drawing._held.clear();
    setTransform({.x = {unit, 0, 0}, .y = {0, unit, 0}, .z = {0, 0, 1}, .at = {}});
}

void Painter::end(PixelRegion* changes) {
    cutIntoPieces();
    if (changes) Drawing::addDifferences(_drawing->_pieces, _pieces, *changes);
    std::swap(_drawing->_pieces, _pieces);
    _heldBefore.clear();
    if (_drawing->_mesh.indexCount() == 0)
        _drawing->_mesh = Mesh({VertexField::Float3, VertexField::Float2, VertexField::Color});
    _drawing->_mesh.write(_vertices.data(), _vertices.size() * sizeof(Vertex), _indexes.data(), _indexes.size());
    _drawing = nullptr;
}

template <class T>
static size_t hashOf(const T& value) {
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(&value), sizeof value});
}

void Painter::cutIntoPieces() {
    _pieces.clear();
    const std::vector<Drawing::Batch>& batches = _drawing->_batches;
    for (size_t i = 0; i < batches.size(); ++i) {
        const Drawing::Batch& batch = batches[i];
        size_t look = hashOf(batch.clip) ^ hashOf(batch.texture) ^ size_t(batch.way);
        if (batch.mask >= 0) look ^= hashOf(_drawing->_masks[size_t(batch.mask)]);
        const size_t end = i + 1 < batches.size() ? batches[i + 1].first : _indexes.size();
        for (size_t first = batch.first; first < end; first += Drawing::Piece::indexes) {
            Drawing::Piece& piece = _pieces.emplace_back(pieceAt(first));
            piece.area = piece.area.intersection(batch.clip);
            piece.look ^= look;
        }
    }
}

Drawing::Piece Painter::pieceAt(size_t firstIndex) const {
    Vertex corners[Drawing::Piece::indexes];
    BoundingRect extent;
    for (Vertex& corner : corners) {
        corner = _vertices[_indexes[firstIndex++]];
        extent.include({corner.at.x, corner.at.y});
    }
    return {extent.rect(), hashOf(corners)};
}

void Painter::setTransform(const Matrix& toScreen) {
    _toScreen = toScreen;
    const float width = std::hypot(toScreen.x.x, toScreen.x.y), height = std::hypot(toScreen.y.x, toScreen.y.y);
    const float scale = std::max(width, height) / _unit;
    // Round the scale to a power of two, so that an element that briefly grows or shrinks keeps its images. Larger ones
    // are only created once it is 1.4 times its normal size.
    _detail = _unit * std::exp2(std::round(std::log2(std::max(scale, 1.f))));
    const auto isUnit = [&](float length) { return std::abs(length / _unit - 1) < 0.001f; };
    _isStraight = isUnit(toScreen.x.x) && isUnit(toScreen.y.y) && toScreen.x.y == 0 && toScreen.y.x == 0;
}

// Snaps an area to whole pixels of the screen. If the transform rotates or scales, returns the area unchanged, in
// drawing coordinates.
Rect Painter::snapToPixels(const Rect& area) const {
    if (!_isStraight) return area;
    const Vec2 low = toPixels({area.x, area.y}), high = toPixels({area.right(), area.top()});
    const Vec2 start{std::round(low.x), std::round(low.y)};
    return {start.x, start.y, std::round(high.x) - start.x, std::round(high.y) - start.y};
}

// Snaps an area to whole pixels, as above. If an image of `width` by `height` pixels was rasterised for the area, the
// snapped area has exactly that size, so that the image is not rescaled.
Rect Painter::snapToPixels(const Rect& area, int width, int height) const {
    Rect place = snapToPixels(area);
    if (_isStraight && std::abs(area.width * _unit - float(width)) < 1) place.width = float(width);
    if (_isStraight && std::abs(area.height * _unit - float(height)) < 1) place.height = float(height);
    return place;
}

void Painter::add(Vec2 place, Vec2 texel, Color8 color) {
    _vertices.push_back({{place.x, place.y, _depth}, texel, color.withAlpha(uint8_t(color.a * _alpha + 0.5f))});
}

Vec2 Painter::toPixels(Vec2 point) const {
    const Vec3 pixel = _toScreen.point({point.x, point.y, 0});
    return {pixel.x, pixel.y};
}

void Painter::pushClip(const Rect& area, float fadingLow, float fadingHigh) {
    BoundingRect extent;
    for (int i = 0; i < 4; ++i) extent.include(toPixels(area.corner(i)));
    const Vec2 low{std::round(extent.low.x), std::round(extent.low.y)};
    const Vec2 high{std::round(extent.high.x), std::round(extent.high.y)};
    Limits limits = _limits.back();
    limits.clip = limits.clip.intersection({low.x, low.y, high.x - low.x, high.y - low.y});
    if (fadingLow > 0 || fadingHigh > 0) {
        const float scale = length(Vec2{_toScreen.y.x, _toScreen.y.y});
        limits.edgeFade = {low.y, low.y + fadingLow * scale, high.y - fadingHigh * scale, high.y};
    }
    _limits.push_back(limits);
}

void Painter::pushMask(const Sprite& shape, const Rect& area) {
    pushClip(area);
    const AtlasPart& part = partOf(shape, area);
    hold(part);
    Drawing::Mask mask;
    if (!_isStraight) mask.fromScreen = _toScreen.inverse();
    spread(shape, part, area, mask.across, mask.up);
    _limits.back().mask = int(_drawing->_masks.size());
    _drawing->_masks.push_back(mask);
}

// Returns the scale at which to rasterise a sprite for an area, relative to the size in its file. A nine-sliced sprite
// is not enlarged, because its borders keep their size. A sprite that is stretched mainly in one direction, such as a
// gradient, has no detail in that direction, so it is enlarged only as much as the other direction requires.
static float enlargement(const Sprite& sprite, const Rect& area) {
    if (sprite.isSliced()) return 1;
    const auto [less, more] = std::minmax({area.width / sprite.width, area.height / sprite.height});
    return more > 4 * less ? std::min(more, std::max(less, 1.f)) : more;
}

const AtlasPart& Painter::partOf(const Sprite& sprite, const Rect& area) {
    const float stretch = enlargement(sprite, area);
    const float length = std::max(sprite.width, sprite.height);
    // Limit the resolution: a few glows or rays as large as the screen would fill the atlas, and they are soft anyway.
    const float enough = std::max(2 * _detail, largestExact / length);
    const float scale =
        sprite.isVector ? std::min({_detail * stretch, enough, Sprite::largest / length, Atlas::widest / sprite.width})
                        : std::exp2(std::min(std::ceil(std::log2(_detail * stretch)), 0.f));
    const auto pixels = [&](float length) {
        return static_cast<unsigned short>(std::max(1.f, std::ceil(length * scale - 0.01f)));
    };
    const AtlasKey key{.source = &sprite, .width = pixels(sprite.width), .height = pixels(sprite.height)};
    if (const AtlasPart* part = _atlas.find(key)) return *part;
    if (!_collects) return _atlas.add(key, fitted(_sprites.draw(sprite, key.width, key.height), key));
    return want(key, &sprite);
}

const AtlasPart& Painter::want(const AtlasKey& key, const Sprite* sprite) {
    if (!isWanted(key)) _wanted.push_back({key, sprite});
    return _notThere = {.width = key.width, .height = key.height};
}

bool Painter::isWanted(const AtlasKey& key) const {
    const auto has = [&key](const std::vector<Wanted>& list) {
        return std::ranges::find(list, key, &Wanted::key) != list.end();
    };
    return has(_wanted) || std::ranges::any_of(_making, [&](const auto& making) { return has(making->wanted); });
}

bool Painter::beginPictures() {
    if (_wanted.empty()) return false;
    // The largest pictures come first, so that no core is still busy with one when the others have finished.
    const auto size = [](const Wanted& each) { return each.sprite ? each.key.width * each.key.height : 0; };
    std::ranges::sort(_wanted, std::greater(), size);
    _making.push_back(std::make_unique<Making>(std::exchange(_wanted, {})));
    return true;
}

void Painter::takePictures() {
    for (const std::unique_ptr<Making>& making : _making) making->work.finish();
    for (const std::unique_ptr<Making>& making : std::exchange(_making, {})) {
        for (size_t i = 0; i < making->wanted.size(); ++i) {
            const auto& [key, sprite] = making->wanted[i];
            auto& [picture, corner] = making->made[i];
            if (sprite && picture.isEmpty()) picture = _sprites.orCheckerboard({}, *sprite, key.width, key.height);
            _atlas.add(key, picture, corner);
        }
    }
}

// Calculates the slices of a sprite along both axes, in the units that `snapToPixels` returns.
void Painter::spread(const Sprite& sprite, const AtlasPart& part, const Rect& area, NineSliceAxis& across,
                     NineSliceAxis& up) const {
    const Rect place = sprite.isSliced() ? snapToPixels(area) : snapToPixels(area, part.width, part.height);
    const Rect texels = part.area();
    const float unit = _isStraight ? _unit : 1;
    // No margin if one pixel of the image covers many on the screen: its transparent border would be visible.
    const auto margin = [&](float length, int pixels) {
        const bool reachesOut = !_isStraight && (sprite.isSliced() || length * _detail < 4 * float(pixels));
        return reachesOut ? AtlasPart::reach : 0;
    };
    across = stretch({sprite.width, sprite.left, sprite.right}, {place.x, place.right()}, {texels.x, texels.right()},
                     unit, margin(area.width, part.width));
    up = stretch({sprite.height, sprite.bottom, sprite.top}, {place.y, place.top()}, {texels.y, texels.top()}, unit,
                 margin(area.height, part.height));
}

void Painter::image(const Sprite& sprite, const Rect& area, const ImageStyle& style) {
    if (!(area.width > 0 && area.height > 0)) return;
    const AtlasPart& part = partOf(sprite, area);
    if (!part.band) return;
    hold(part);
    use(nullptr);
    NineSliceAxis across, up;
    spread(sprite, part, area, across, up);
    if (style.fill == ImageFill::Radial) return pie(across, up, style.amount, style.color);
    if (style.fill == ImageFill::Horizontal) across.cut(style.amount);
    if (style.fill == ImageFill::Vertical) up.cut(style.amount);
    if (part.isSolid && style.color.a >= 1)
        noteSolid({across.start(), up.start(), across.end() - across.start(), up.end() - up.start()});
    const int step = sprite.isSliced() ? 1 : 3;  // a sprite without slices is one quad
    // Soft edges extend beyond the area, so the copies overlap a little there.
    const bool isSoft = !_isStraight && across.start() < area.x;
    const float toNext = isSoft ? area.width - 2 / _detail : across.end() - across.start();
    for (int y = 0; y < 3; y += step) {
        for (int x = 0; x < 3; x += step) {
            const int right = x + step, top = y + step;
            const Rect place{across.at[x], up.at[y], across.at[right] - across.at[x], up.at[top] - up.at[y]};
            const Rect texels{across.texel[x], up.texel[y], across.texel[right] - across.texel[x],
                              up.texel[top] - up.texel[y]};
            if (!(place.width > 0 && place.height > 0)) continue;
            quad(place, texels, style.color);
            for (int copy = 1; copy <= style.copiesBeside; ++copy) {
                const bool isMirrored = copy % 2 == 1;
                const Rect seen = isMirrored ? Rect{texels.right(), texels.y, -texels.width, texels.height} : texels;
                const float x = isMirrored ? across.start() + across.end() - place.right() : place.x;
                for (float way : {-toNext, toNext})
                    quad({x + way * float(copy), place.y, place.width, place.height}, seen, style.color);
            }
        }
    }
}

// Stores an opaque area in the drawing's `_solid` if it is the largest so far that starts at the lower left corner.
// Rotated, scaled, masked and fading areas do not count.
void Painter::noteSolid(const Rect& place) {
    const Limits& limits = _limits.back();
    if (!_isStraight || _alpha < 1 || limits.mask >= 0 || _way != Drawing::Way::Direct) return;
    const Rect seen = place.intersection(limits.clip);
    if (limits.edgeFade.touches(seen.y, seen.top())) return;
    Rect& solid = _drawing->_solid;
    if (seen.x <= 0 && seen.y <= 0 && seen.width * seen.height > solid.width * solid.height) solid = seen;
}

void Painter::fill(const Rect& area, const Color& color) {
    use(nullptr);
    const Rect place = snapToPixels(area);
    if (color.a >= 1) noteSolid(place);
    quad(place, Atlas::white(), color);
}

void Painter::image(const Texture& texture, const Rect& area, const Color& color, const Rect& part) {
    use(&texture);
    const float width = float(texture.width()), height = float(texture.height());
    const bool isWhole = part == Rect{0, 0, 1, 1};
    const Rect place = isWhole ? snapToPixels(area, texture.width(), texture.height()) : snapToPixels(area);
    quad(place, {part.x * width, (1 - part.y) * height, part.width * width, -part.height * height}, color);
}

void Painter::image(const RenderTarget& picture, const Rect& area, const Color& color, const Rect& part) {
    use(&picture.texture());
    const float width = float(picture.width()), height = float(picture.height());
    quad(snapToPixels(area), {part.x * width, part.y * height, part.width * width, part.height * height}, color);
}

// Draws a radial fill, clockwise from the top, as a fan of triangles around the centre.
void Painter::pie(const NineSliceAxis& across, const NineSliceAxis& up, float amount, Color8 color) {
    static constexpr struct {
        float share;
        Vec2 at;
    } corners[] = {{0, {0.5f, 1}}, {0.125f, {1, 1}}, {0.375f, {1, 0}}, {0.625f, {0, 0}}, {0.875f, {0, 1}}};
    const auto put = [&](Vec2 at) {
        const Vec2 place{lerp(across.start(), across.end(), at.x), lerp(up.start(), up.end(), at.y)};
        const Vec2 texel{lerp(across.texel[0], across.texel[3], at.x), lerp(up.texel[0], up.texel[3], at.y)};
        add(_isStraight ? place : toPixels(place), texel, color);
        return uint32_t(_vertices.size() - 1);
    };
    amount = clamp(amount, 0.f, 1.f);
    const uint32_t middle = put({0.5f, 0.5f});
    uint32_t last = put(corners[0].at);
    const auto sweepTo = [&](Vec2 at) {
        const uint32_t next = put(at);
        _indexes.insert(_indexes.end(), {middle, last, next});
        last = next;
    };
    for (const auto& corner : corners)
        if (corner.share > 0 && corner.share < amount) sweepTo(corner.at);
    const float angle = amount * 2 * float(M_PI), x = std::sin(angle), y = std::cos(angle);
    const float edge = std::max(std::abs(x), std::abs(y)) * 2;
    sweepTo({0.5f + x / edge, 0.5f + y / edge});
    // Pad the piece with an empty triangle.
    if (_indexes.size() % Drawing::Piece::indexes) _indexes.insert(_indexes.end(), 3, middle);
}

// Draws text. Translucent text with an outline is first drawn opaque onto a layer, which is then blended as a whole.
// Otherwise the outline would show through the letters. `prepare` only needs the glyphs, so it skips the layer.
void Painter::text(const TextLayout& text, Vec2 corner) {
    if (text.outlineWidth() <= 0 || _prepares) return letters(text, corner);
    uint8_t strongest = 0;
    for (const TextCharacter& character : text.characters) {
        if (!character.isVisible) continue;
        for (const Color8& color : character.colors) strongest = std::max(strongest, color.a);
    }
    for (const auto& [area, color] : text.rules) strongest = std::max(strongest, color.a);
    const float before = _alpha, alpha = _alpha * float(strongest) / 255;
    if (alpha <= 0) return;
    if (alpha > 0.98f) return letters(text, corner);

    const size_t firstVertex = _vertices.size();
    _alpha = 255 / float(strongest);
    _way = Drawing::Way::OntoLayer;
    letters(text, corner);
    _way = Drawing::Way::Direct;
    _alpha = 1;
    if (_vertices.size() > firstVertex) showLayer(firstVertex, alpha);
    _alpha = before;
}

void Painter::showLayer(size_t firstVertex, float alpha) {
    BoundingRect extent;
    for (size_t i = firstVertex; i < _vertices.size(); ++i) {
        const Vec3& at = _vertices[i].at;
        extent.include({at.x, at.y});
    }
    extent.low = {std::floor(extent.low.x), std::floor(extent.low.y)};
    extent.high = {std::ceil(extent.high.x), std::ceil(extent.high.y)};
    const Rect area = extent.rect();
    const Rect clip = _drawing->_batches.back().clip = _limits.back().clip.intersection(area);
    _drawing->_batches.push_back({nullptr, clip, -1, _indexes.size(), Drawing::Way::FromLayer});
    const Color8 tint = Color().withAlpha(alpha), colors[] = {tint, tint, tint, tint};
    quad({area.corner(0), area.corner(1), area.corner(2), area.corner(3)}, area, colors);
}

void Painter::letters(const TextLayout& text, Vec2 corner) {
    // Draw all outlines first, so that none of them covers a neighbouring letter.
    if (text.outlineWidth() > 0) {
        const Color8 ink = text.outlineColor();
        for (const TextCharacter& character : text.characters) {
            if (!character.isVisible || !character.font) continue;
            Color8 colors[4];
            for (int i = 0; i < 4; ++i) colors[i] = ink.withAlpha(ink.a * character.colors[i].a / 255);
            glyph(character, corner, text.size(), text.outlineWidth(), colors);
        }
    }
    for (const TextCharacter& character : text.characters) {
        if (!character.isVisible) continue;
        if (character.font)
            glyph(character, corner, text.size(), 0, character.colors);
        else
            picture(character, corner);
    }
    // Underlines and strikethroughs have no outline, because it would hide the letters that are struck through.
    for (const auto& [area, color] : text.rules) {
        const Vec2 low = corner + Vec2{area.x, area.y};
        use(nullptr);
        quad(snapToPixels({low.x, low.y, area.width, area.height}), Atlas::white(), color);
    }
}

void Painter::glyph(const TextCharacter& character, Vec2 corner, float size, float outline, const Color8* colors) {
    const auto rounded = [](float value, float steps) { return std::round(value * steps) / steps; };
    const bool rests = _isStraight && character.isAtRest();
    const Vec2 exact = toPixels(corner + character.place);
    const Vec2 pixel{std::floor(rounded(exact.x, 4)), std::round(exact.y)};
    const GlyphLook look{.size = rounded(clamp(size * _detail, 0.f, largestLetter), 4),
                         .outline = rounded(clamp(outline * _detail, 0.f, largestLetter / 4), 8),
                         .shift = rests ? rounded(exact.x, 4) - pixel.x : 0,  // in steps of a quarter pixel
                         .isItalic = character.isItalic};
    const AtlasPart& part = partOf(character, look);
    if (!part.band) return;

    const float margin = rests ? 0 : AtlasPart::reach;
    const Rect area{part.corner.x - margin, part.corner.y - margin, float(part.width) + 2 * margin,
                    float(part.height) + 2 * margin};
    Vec2 corners[4];
    for (int i = 0; i < 4; ++i)
        corners[i] =
            rests ? pixel + area.corner(i) : carried(character, corner, character.place + area.corner(i) / _detail);
    hold(part);
    use(nullptr);
    quad(corners, part.area(margin), colors);
}

const AtlasPart& Painter::partOf(const TextCharacter& character, const GlyphLook& look) {
    const AtlasKey key = keyOf(character, look);
    if (const AtlasPart* part = _atlas.find(key)) return *part;
    if (_collects && (!_wanted.empty() || _lettersAtOnce-- <= 0)) return want(key, nullptr);
    const GlyphPicture glyph = character.font->draw(character.glyph, look);
    return _atlas.add(key, glyph.picture, glyph.corner);
}

// Converts a point near a character to pixels. If the character's corners have been moved, the point moves with them.
Vec2 Painter::carried(const TextCharacter& character, Vec2 corner, Vec2 point) const {
    const Rect& box = character.box;
    const Vec2* moved = character.corners;
    const float x = (point.x - box.x) / box.width, y = (point.y - box.y) / box.height;
    return toPixels(corner + lerp(lerp(moved[0], moved[3], x), lerp(moved[1], moved[2], x), y));
}

void Painter::picture(const TextCharacter& character, Vec2 corner) {
    Vec2 corners[4];
    for (int i = 0; i < 4; ++i) corners[i] = toPixels(corner + character.corners[i]);
    if (_isStraight && character.isAtRest()) {
        const Vec2 step = Vec2{std::round(corners[0].x), std::round(corners[0].y)} - corners[0];
        for (Vec2& each : corners) each += step;
    }
    const AtlasPart& part = partOf(*character.sprite, character.box);
    hold(part);
    use(nullptr);
    quad(corners, part.area(), character.colors);
}

// Makes the drawing hold the part's band, so that the atlas keeps it if possible.
void Painter::hold(const AtlasPart& part) {
    std::vector<std::shared_ptr<AtlasBand>>& held = _drawing->_held;
    const auto isSame = [&](const auto& band) { return band.get() == part.band; };
    if (part.band && std::ranges::none_of(held, isSame)) held.push_back(part.band->shared_from_this());
}

// Selects the texture for the next triangles; null means the atlas.
void Painter::use(const Texture* texture) {
    const Limits& limits = _limits.back();
    std::vector<Drawing::Batch>& batches = _drawing->_batches;
    if (!batches.empty()) {
        const Drawing::Batch& last = batches.back();
        if (last.texture == texture && last.mask == limits.mask && last.clip == limits.clip && last.way == _way) return;
    }
    batches.push_back({texture, limits.clip, limits.mask, _indexes.size(), _way});
}

// Adds a quad. If it is axis-aligned and has a single colour, it is cropped to the clip area, because Mesa's software
// renderer is slow when a quad extends beyond the screen.
void Painter::quad(const Vec2 (&corners)[4], const Rect& texels, const Color8* colors) {
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [low, high] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    const Rect area{left, low, right - left, high - low}, &clip = _limits.back().clip;
    const Rect seen = area.intersection(clip);
    if (!(seen.width > 0 && seen.height > 0)) return;
    const bool isWhole = left >= clip.x && right <= clip.right() && low >= clip.y && high <= clip.top();
    const Vec2 straight[] = {{left, low}, {left, high}, {right, high}, {right, low}};
    const uint32_t first = uint32_t(_vertices.size());
    if (isWhole || !std::ranges::equal(corners, straight) || std::count(colors, colors + 4, colors[0]) < 4) {
        for (int i = 0; i < 4; ++i) add(corners[i], texels.corner(i), colors[i]);
    } else {
        const Vec2 step{texels.width / area.width, texels.height / area.height};
        const Rect rest{texels.x + (seen.x - area.x) * step.x, texels.y + (seen.y - area.y) * step.y,
                        seen.width * step.x, seen.height * step.y};
        for (int i = 0; i < 4; ++i) add(seen.corner(i), rest.corner(i), colors[i]);
    }
    if (_way != Drawing::Way::OntoLayer && _limits.back().edgeFade.touches(low, high)) return fadeQuad(first);
    _indexes.insert(_indexes.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

float Painter::EdgeFade::at(float y) const {
    const float fromEdge = y < fromLow ? (y - low) / (fromLow - low) : y > toHigh ? (high - y) / (high - toHigh) : 1;
    return clamp(fromEdge, 0.f, 1.f);
}

// Splits the quad of the last four vertices where a fade begins or ends, so that opacity changes linearly within each
// part. This needs neither a layer nor a separate shader.
void Painter::fadeQuad(uint32_t first) {
    const EdgeFade& fade = _limits.back().edgeFade;
    const Vertex whole[] = {_vertices[first], _vertices[first + 1], _vertices[first + 2], _vertices[first + 3]};
    _vertices.resize(first);
    const auto put = [&](const Vertex& from, const Vertex& to, float share) {
        const Vec3 at = lerp(from.at, to.at, share);
        const Color8 color = share < 0.5f ? from.color : to.color;
        const float alpha = lerp(float(from.color.a), float(to.color.a), share) * fade.at(at.y);
        _vertices.push_back({at, lerp(from.texel, to.texel, share), color.withAlpha(uint8_t(alpha + 0.5f))});
    };
    const float cuts[] = {fade.low, fade.fromLow, fade.toHigh, fade.high};
    for (int band = 0; band < 3; ++band) {
        const float low = cuts[band], high = cuts[band + 1];
        const uint32_t start = uint32_t(_vertices.size());
        for (int i = 0; i < 4; ++i) {
            const Vertex &from = whole[i], &to = whole[(i + 1) % 4];
            const float y = from.at.y, rise = to.at.y - y;
            if (std::max(y, to.at.y) < low || std::min(y, to.at.y) > high) continue;
            const auto shareAt = [&](float height) { return rise == 0 ? 0 : clamp((height - y) / rise, 0.f, 1.f); };
            const float enters = shareAt(rise > 0 ? low : high),
                        leaves = rise == 0 ? 1 : shareAt(rise > 0 ? high : low);
            if (enters < 1) put(from, to, enters);
            if (leaves < 1 && leaves > enters) put(from, to, leaves);
        }
        const uint32_t end = uint32_t(_vertices.size());
        for (uint32_t i = start + 2; i < end; ++i) _indexes.insert(_indexes.end(), {start, i - 1, i});
        // Pad the piece with an empty triangle.
        if (_indexes.size() % Drawing::Piece::indexes) _indexes.insert(_indexes.end(), 3, start);
    }
}

// Adds a quad. `area` is in the units that `snapToPixels` returns.
void Painter::quad(const Rect& area, const Rect& texels, Color8 color) {
    Vec2 corners[4];
    for (int i = 0; i < 4; ++i) corners[i] = _isStraight ? area.corner(i) : toPixels(area.corner(i));
    const Color8 colors[] = {color, color, color, color};
    quad(corners, texels, colors);
}
