#pragma once
#include <algorithm>
#include <vector>

#include "engine/draw/target.h"
#include "engine/math/math.h"
#include "engine/world/drawing/row_ring_buffer.h"

// A render target that shows part of the world and scrolls with the view, row by row. It tracks which areas must be
// redrawn.
class ScrollingSurface {
public:
    // A rectangle in pixels. Rows count from a fixed point in the world.
    struct Area {
        int left = 0, right = 0;
        RowRingBuffer::Range rows;
        bool meets(const Area& other) const;
        void include(const Area& other);
        Area within(const Area& other) const;  // empty if the areas do not overlap
        bool isEmpty() const { return left >= right || rows.isEmpty(); }
    };
    // Adds an area to a list, and merges it with the areas that it overlaps.
    static void add(std::vector<Area>& list, Area area);

    // Resets the surface and discards its contents. `projection` transforms world space to columns, rows and a depth
    // from -1 to 1.
    void start(int width, int height, TargetOptions options, const Matrix& projection);

    Area areaOf(Vec3 low, Vec3 high) const;  // the area that a bounding box in world space covers
    void invalidate(const Area& area);
    void follow(RowRingBuffer::Range wanted, int ahead);

    // Calls draw(area, toClip, shift) for each area that must be redrawn. Before each call, the surface is bound, and
    // the area is cleared and set as the scissor box. World row n is stored in row n + `shift`. Stops after `mostRows`
    // rows; the next call continues.
    template <class Draw>
    void repair(int mostRows, Draw draw) {
        while (!_changed.empty() && mostRows > 0) {
            Area& rest = _changed.back();
            Area area = rest;
            const int count = std::min(area.rows.end - area.rows.first, mostRows);
            area.rows.end = rest.rows.first = area.rows.first + count;
            mostRows -= count;
            if (rest.isEmpty()) _changed.pop_back();
            _rows.place(area.rows, [&](RowRingBuffer::Range rows, int shift) {
                open({area.left, area.right, rows}, shift);
                draw(Area{area.left, area.right, rows}, toClip(_target.height(), shift), shift);
            });
        }
    }

    bool isWhole() const { return _changed.empty(); }
    const std::vector<Area>& changed() const { return _changed; }  // the areas that `repair` still has to redraw

    // Returns the matrix from world space to the clip space of a surface with this height and the same width, where
    // world row 0 is in row `shift`.
    Matrix toClip(int height, int shift) const;
    Matrix toTexture() const;  // from world space to texture coordinates (0…1, repeating) and depth
    const Matrix& toPixels() const { return _projection; }

    const RenderTarget& target() const { return _target; }
    const RowRingBuffer& rows() const { return _rows; }

private:
    void open(const Area& area, int shift) const;

    RenderTarget _target;
    RowRingBuffer _rows;
    Matrix _projection;
    std::vector<Area> _changed;
};
