#include "engine/world/drawing/static_world_cache.h"

#include <algorithm>
#include <bit>
#include <climits>
#include <cmath>

#include "engine/world/drawing/world_painter.h"
#include "engine/world/thing.h"

static constexpr int strips = 16;      // when scrolling, up to 1/`strips` of the view's height is drawn ahead
static constexpr float tallest = 4;    // in world units; shadows on anything higher may be missing
static constexpr float deepest = 200;  // distance of the near and far planes from the middle, in world units
static constexpr float aside = 0.5f;   // maximum sideways camera shake that needs no redraw, in world units
static constexpr float usual = 9.5f;   // half the height of a normal view, in world units
static constexpr float around = 0.5f;  // the margin around a thing for its contact shadow and outline, in world units

// Returns the matrix that transforms world space to the picture's columns, rows and depth. Rows count from the world's
// origin.
static Matrix pictureProjection(const View& view, float middle) {
    const Vec3 up = view.up * view.scale, depth = view.forward / deepest;
    return {{view.scale, up.x, depth.x}, {0, up.y, depth.y}, {0, up.z, depth.z}, {view.center.x, 0, -middle / deepest}};
}

void StaticWorldCache::setView(const Camera& camera, const Light& light, const Ground& ground, int width, int height) {
    _view = View(camera, width, height);
    // In views closer than normal, the margin's width in pixels stays the same. So zooming in creates no new render
    // targets, which would stall a frame.
    _margin = int(std::ceil(aside * std::min(_view.scale, float(height) / (2 * usual))));
    Camera before = _camera;
    before.row = camera.row;
    before.column = camera.column;
    const bool fits = before == camera && std::abs(camera.row - _camera.row) < deepest / 2 &&
                      std::abs(camera.column - _camera.column) * _view.scale <= float(_margin) && light == _light &&
                      ground == _ground && width == _width && height == _height;
    if (!fits) {
        _camera = camera;
        _light = light;
        _ground = ground;
        _width = width;
        _height = height;
        start();
    }
    _left = _margin + int(std::lround((camera.column - _camera.column) * _view.scale));
    _view.center.x = View(_camera, width, height).center.x + float(_margin);
    _picture.follow({bottom(), bottom() + _height}, _height / strips);
    const RowRingBuffer::Range kept = _picture.rows().kept();
    _shadows.follow({int(std::floor((float(kept.first) * _rowsPerPixel - _shadowsBelow) * _texelsPerRow)),
                     int(std::ceil((float(kept.end) * _rowsPerPixel + _shadowsAbove) * _texelsPerRow))},
                    0);
}

void StaticWorldCache::start() {
    ++_version;
    const int pictureWidth = _width + 2 * _margin, pictureHeight = _height + _height / strips + 1;
    _view.center.x += float(_margin);
    _picture.start(pictureWidth, pictureHeight, {.samples = samples, .depth = true},
                   pictureProjection(_view, -_camera.row * _view.forward.z));
    for (ContactShadow& shadow : _contactShadows) shadow.area = contactShadowOf(*shadow.thing);
    if (pictureWidth != _resolved.width() || pictureHeight != _resolved.height())
        _resolved = RenderTarget(pictureWidth, pictureHeight);

    // The shadow map lies on the ground, and things are projected onto it in the direction of the light. It covers the
    // area in the picture, and a margin for tall things.
    const Vec3 slant = _light.shadowSlant();
    const float hidden = _view.up.y / -_view.up.z - slant.z;
    _rowsPerPixel = 1 / (_view.scale * -_view.up.z);
    _shadowsBelow = 0.1f + tallest * std::max(0.f, hidden);
    _shadowsAbove = 0.1f + tallest * std::max(0.f, -hidden);
    const float left = -_view.center.x / _view.scale - 0.1f - tallest * std::max(0.f, slant.x);
    const float columns = float(pictureWidth) / _view.scale + 0.2f + tallest * std::abs(slant.x);

    const int size = std::min(4096, int(std::bit_ceil(unsigned(_height))));
    _texelsPerRow = float(size - 2) / (float(pictureHeight) * _rowsPerPixel + _shadowsBelow + _shadowsAbove);
    const float across = float(size) / columns;
    _shadows.start(size, size, {.shadow = true},
                   {{across, 0, 0},
                    {-slant.x * across, slant.z * _texelsPerRow, -1 / (2 * tallest)},
                    {0, -_texelsPerRow, 0},
                    {-left * across, 0, 0.5f}});
}

ScrollingSurface::Area StaticWorldCache::reachOf(const Thing& thing) const {
    const Vec3 margin = {around, around, around};
    ScrollingSurface::Area area = _picture.areaOf(thing.low() - margin, thing.high() + margin);
    // Include everything between the thing and its shadow on the ground, because the shadow may fall on any of it.
    const Vec3 slant = _light.shadowSlant();
    const float height = std::max(0.f, thing.high().y);
    const Vec3 far = {-slant.x * height, -height, -slant.z * height};
    area.include(_picture.areaOf(thing.low() + far, thing.high() + far));
    return area;
}

Rect StaticWorldCache::inView(const ScrollingSurface::Area& area) const {
    const ScrollingSurface::Area seen = area.within({_left, _left + _width, {bottom(), bottom() + _height}});
    if (seen.isEmpty()) return {};
    return {float(seen.left - _left), float(seen.rows.first - bottom()), float(seen.right - seen.left),
            float(seen.rows.end - seen.rows.first)};
}

Rect StaticWorldCache::areaOf(const Thing& thing) const { return inView(reachOf(thing)); }

// Returns the area that a moving thing covers, with its outline but without its shadow.
Rect StaticWorldCache::bodyOf(const Thing& thing) const {
    const float outline = thing.outlineWidth() * unit() / _view.scale;
    const Vec3 line = {outline, outline, outline};
    return inView(_picture.areaOf(thing.low() - line, thing.high() + line));
}

Rect StaticWorldCache::flatShadowOf(const Thing& thing) const {
    if (!thing.shadow()) return {};
    const Vec3 low = thing.low(), high = thing.high();
    const Vec3 slant = _light.shadowSlant() * high.y;
    return inView(_picture.areaOf({low.x - std::max(0.f, slant.x), 0, low.z - std::max(0.f, slant.z)},
                                  {high.x - std::min(0.f, slant.x), 0, high.z - std::min(0.f, slant.z)}));
}

bool StaticWorldCache::shows(const Thing& thing) const {
    return bodyOf(thing) != Rect() || flatShadowOf(thing) != Rect() ||
           (thing.movesContactShadow() && inView(contactShadowOf(thing)) != Rect());
}

void StaticWorldCache::addThing(const Thing& thing, PixelRegion& region) const {
    region.add(bodyOf(thing));
    region.add(flatShadowOf(thing));
}

ScrollingSurface::Area StaticWorldCache::contactShadowOf(const Thing& thing) const {
    const Matrix& place = thing.place();
    const Rect& foot = thing.model().foot;
    const Vec3 middle = place.point({foot.center().x, 0, foot.center().y});
    const float reach =
        std::max(foot.width, foot.height) * length(place.x) * 0.71f + WorldPainter::contactShadowReach(thing);
    return _picture.areaOf({middle.x - reach, 0, middle.z - reach}, {middle.x + reach, 0, middle.z + reach});
}

void StaticWorldCache::addChanges(PixelRegion& region) const {
    for (const ScrollingSurface::Area& area : _picture.changed()) region.add(inView(area));
}

void StaticWorldCache::invalidate(const Thing& thing) {
    _shadows.invalidate(_shadows.areaOf(thing.low(), thing.high()));
    _picture.invalidate(reachOf(thing));
}

void StaticWorldCache::addContactShadow(const Thing& thing) {
    _contactShadows.push_back({&thing, contactShadowOf(thing)});
    _picture.invalidate(_contactShadows.back().area);
}

void StaticWorldCache::removeContactShadow(const Thing& thing) {
    const auto shadow = std::ranges::find(_contactShadows, &thing, &ContactShadow::thing);
    _picture.invalidate(shadow->area);
    _contactShadows.erase(shadow);
}

void StaticWorldCache::repair(WorldPainter& painter, const std::vector<Thing*>& things, Share share) {
    // `All` has no limit. The surface's height would be too low a limit, because areas side by side each count their
    // own rows.
    const auto mostRows = [share](const ScrollingSurface& surface) {
        return share == Share::All ? INT_MAX : surface.target().height() / (share == Share::Some ? 4 : 20);
    };
    _shadows.repair(mostRows(_shadows), [&](const ScrollingSurface::Area& area, const Matrix& toClip, int) {
        painter.setProjection(toClip, _shadows.target().width(), _shadows.target().height());
        painter.beginShadowMap();
        for (const Thing* thing : things)
            if (thing->still() && thing->shadow() && _shadows.areaOf(thing->low(), thing->high()).meets(area))
                painter.drawIntoShadowMap(*thing);
    });
    painter.end();
    if (!_shadows.isWhole()) return;
    painter.setShadows(_shadows.target().texture(), _shadows.toTexture());
    _picture.repair(mostRows(_picture), [&](const ScrollingSurface::Area& area, const Matrix& toClip, int shift) {
        painter.setProjection(toClip, _picture.target().width(), _picture.target().height(), unit());
        _visible.clear();
        const Vec3 margin = {around, around, around};
        for (const Thing* thing : things)
            if (thing->still() && _picture.areaOf(thing->low() - margin, thing->high() + margin).meets(area))
                _visible.push_back(thing);
        painter.beginThings(WorldPainter::ShadowEdges::Soft);
        for (const Thing* thing : _visible) painter.drawThing(*thing);
        // Always draw the ground in the same pieces, so that its depth is bit-identical each time; see
        // WorldPainter::drawGround.
        static constexpr float piece = 16;
        const float left = -_view.center.x / _view.scale, width = float(_picture.target().width()) / _view.scale;
        const float top = float(area.rows.end + 1) * _rowsPerPixel, bottom = float(area.rows.first - 1) * _rowsPerPixel;
        for (float row = std::floor(bottom / piece) * piece; row < top; row += piece)
            painter.drawGround({left, -row - piece, width, piece});
        for (const Thing* thing : _visible)
            if (thing->contactShadow()) painter.addContactShadow(*thing);
        for (const ContactShadow& shadow : _contactShadows)
            if (shadow.area.meets(area)) painter.addContactShadow(*shadow.thing);
        painter.drawContactShadows();
        painter.beginOutlines();
        for (const Thing* thing : _visible)
            if (thing->outlineWidth() > 0) painter.drawOutline(*thing);
        painter.end();
        _resolved.bind();
        painter.resolveSamples(_picture.target(),
                               {{float(area.left), float(area.rows.first + shift), float(area.right - area.left),
                                 float(area.rows.end - area.rows.first)}});
    });
}

void StaticWorldCache::copy(const RenderTarget& picture) const {
    _picture.rows().place({bottom(), bottom() + _height}, [&](RowRingBuffer::Range rows, int shift) {
        _resolved.copy(_left, rows.first + shift, _width, rows.end - rows.first, picture, 0, rows.first - bottom());
    });
}

void StaticWorldCache::copySamples(WorldPainter& painter, const std::vector<Rect>& areas,
                                   const RenderTarget& frame) const {
    for (const Rect& area : areas) {
        const int left = int(area.x), first = bottom() + int(area.y);
        _picture.rows().place({first, first + int(area.height)}, [&](RowRingBuffer::Range rows, int shift) {
            painter.copySamples(_picture.target(), _left + left, rows.first + shift, int(area.width),
                                rows.end - rows.first, frame, left, rows.first - bottom());
        });
    }
}

bool StaticWorldCache::has(const ScrollingSurface::Area& area) const {
    const RowRingBuffer::Range kept = _picture.rows().kept();
    return area.left >= 0 && area.right <= _picture.target().width() && area.rows.first >= kept.first &&
           area.rows.end <= kept.end;
}

void StaticWorldCache::copyDepth(const ScrollingSurface::Area& area, const RenderTarget& to, int x, int y) const {
    _picture.rows().place(area.rows, [&](RowRingBuffer::Range rows, int shift) {
        _picture.target().copyDepth(area.left, rows.first + shift, area.right - area.left, rows.end - rows.first, to, x,
                                    y + rows.first - area.rows.first);
    });
}

Matrix StaticWorldCache::toGround() const {
    const Vec3 slant = _light.shadowSlant();
    return {{1, 0, 0}, {-slant.x, 0, -slant.z}, {0, 0, 1}, {}};
}

Matrix StaticWorldCache::toClip() const {
    const float width = float(_picture.target().width()), share = width / float(_width);
    const Matrix part{{share, 0, 0}, {0, 1, 0}, {0, 0, 1}, {share - 1 - 2 * float(_left) / float(_width), 0, 0}};
    return part * _picture.toClip(_height, -bottom());
}
