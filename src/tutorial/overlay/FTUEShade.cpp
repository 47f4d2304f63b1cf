#include "tutorial/overlay/FTUEShade.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/canvas/screen.h"
#include "engine/data/content.h"
#include "engine/draw/painter.h"

CONTENT(FTUEShade, "color", _color, _softness)

static constexpr int ShadePictureSize = 128;

void FTUEShade::SetHoles(std::span<const Rect> holes) {
    if (std::ranges::equal(holes, _holes)) return;
    _holes.assign(holes.begin(), holes.end());
    _edge = _softness * rectangle().canvas()->unit();
    changed();
}

float FTUEShade::CoverAt(Vec2 point) const {
    float cover = 1;
    for (const Rect& hole : _holes) {
        const float radius = std::min(hole.width, hole.height) / 2;
        const Vec2 offset = point - hole.center();
        const Vec2 beyond{std::max(std::abs(offset.x) - hole.width / 2 + radius, 0.f),
                          std::max(std::abs(offset.y) - hole.height / 2 + radius, 0.f)};
        if (std::max(beyond.x, beyond.y) >= radius + _edge / 2) continue;
        const float share = clamp((length(beyond) - radius) / _edge + 0.5f, 0.f, 1.f);
        cover *= share * share * (3 - 2 * share);
    }
    return cover;
}

void FTUEShade::FillPicture(Vec2 screen) {
    _pixels.resize(ShadePictureSize * ShadePictureSize);
    const Vec2 step = screen / ShadePictureSize;
    for (int row = 0; row < ShadePictureSize; ++row) {
        for (int column = 0; column < ShadePictureSize; ++column) {
            const float cover = CoverAt({(float(column) + 0.5f) * step.x, screen.y - (float(row) + 0.5f) * step.y});
            _pixels[size_t(row * ShadePictureSize + column)] = Color{cover, cover, cover, cover};
        }
    }
    if (!_picture.id()) _picture = Texture(ShadePictureSize, ShadePictureSize);
    _picture.write(0, 0, ShadePictureSize, ShadePictureSize, _pixels.data());
}

void FTUEShade::paint(Painter& painter) {
    const Vec2 screen = Screen::current().size();
    const Vec2 low = rectangle().toLocal({}), size = rectangle().toLocal(screen) - low;
    const Rect area{low.x, low.y, size.x, size.y};
    if (_holes.empty()) return painter.fill(area, color().withAlpha(1));
    FillPicture(screen);
    painter.image(_picture, area, color().withAlpha(1));
}
