#include "engine/world/drawing/scrolling_surface.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

bool ScrollingSurface::Area::meets(const Area& other) const {
    return left < other.right && other.left < right && rows.first < other.rows.end && other.rows.first < rows.end;
}

void ScrollingSurface::Area::include(const Area& other) {
    left = std::min(left, other.left);
    right = std::max(right, other.right);
    rows = {std::min(rows.first, other.rows.first), std::max(rows.end, other.rows.end)};
}

ScrollingSurface::Area ScrollingSurface::Area::within(const Area& other) const {
    return {std::max(left, other.left),
            std::min(right, other.right),
            {std::max(rows.first, other.rows.first), std::min(rows.end, other.rows.end)}};
}

void ScrollingSurface::add(std::vector<Area>& list, Area area) {
    for (size_t i = 0; i < list.size();) {
        if (!area.meets(list[i])) {
            ++i;
            continue;
        }
        area.include(list[i]);
        list[i] = list.back();
        list.pop_back();
        i = 0;
    }
    list.push_back(area);
}

void ScrollingSurface::start(int width, int height, TargetOptions options, const Matrix& projection) {
    if (width != _target.width() || height != _target.height()) _target = RenderTarget(width, height, options);
    // With multisampling, drawing also affects pixels just outside the scissor box. So a spare row separates the first
    // stored row from the last one, which would otherwise be neighbours on the surface.
    _rows = RowRingBuffer(height, options.samples > 1 ? 1 : 0);
    _projection = projection;
    _changed.clear();
}

ScrollingSurface::Area ScrollingSurface::areaOf(Vec3 low, Vec3 high) const {
    const Vec3 center = _projection.point((low + high) * 0.5f), half = (high - low) * 0.5f;
    const Matrix& m = _projection;
    const float width = std::abs(m.x.x) * half.x + std::abs(m.y.x) * half.y + std::abs(m.z.x) * half.z;
    const float height = std::abs(m.x.y) * half.x + std::abs(m.y.y) * half.y + std::abs(m.z.y) * half.z;
    return {int(std::floor(center.x - width)),
            int(std::ceil(center.x + width)),
            {int(std::floor(center.y - height)), int(std::ceil(center.y + height))}};
}

void ScrollingSurface::invalidate(const Area& area) {
    const Area kept = area.within({0, _target.width(), _rows.kept()});
    if (!kept.isEmpty()) add(_changed, kept);
}

void ScrollingSurface::follow(RowRingBuffer::Range wanted, int ahead) {
    const RowRingBuffer::Range missing = _rows.follow(wanted, ahead);
    if (!missing.isEmpty()) invalidate({0, _target.width(), missing});
}

Matrix ScrollingSurface::toClip(int height, int shift) const {
    const float x = 2.f / float(_target.width()), y = 2.f / float(height);
    return Matrix{{x, 0, 0}, {0, y, 0}, {0, 0, 1}, {-1, y * float(shift) - 1, 0}} * _projection;
}

Matrix ScrollingSurface::toTexture() const {
    const float x = 1.f / float(_target.width()), y = 1.f / float(_target.height());
    return Matrix{{x, 0, 0}, {0, y, 0}, {0, 0, 0.5f}, {0, 0, 0.5f}} * _projection;
}

void ScrollingSurface::open(const Area& area, int shift) const {
    _target.bind();
    glEnable(GL_SCISSOR_TEST);
    glScissor(area.left, area.rows.first + shift, area.right - area.left, area.rows.end - area.rows.first);
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}
