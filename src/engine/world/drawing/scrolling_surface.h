#pragma once
#include <algorithm>
#include <vector>

#include "engine/draw/target.h"
#include "engine/math/math.h"
#include "engine/world/drawing/row_ring_buffer.h"

// A surface onto which a part of the world is projected, and which follows the view from row to row. It knows which
// areas must be drawn again.
class ScrollingSurface {
public:
    // A rectangle in pixels; rows count from a fixed place in the world.
    struct Area {
        int left = 0, right = 0;
        RowRingBuffer::Range rows;
        bool meets(const Area& other) const;
        void include(const Area& other);
        Area within(const Area& other) const;  // empty if they do not meet
        bool isEmpty() const { return left >= right || rows.isEmpty(); }
    };
    // Adds an area to a list and joins those that overlap.
    static void add(std::vector<Area>& list, Area area);

    // Starts anew, with nothing kept on the surface. `projection` leads from the world to column, row and a depth from
    // -1 to 1.
    void start(int width, int height, TargetOptions options, const Matrix& projection);

    Area areaOf(Vec3 low, Vec3 high) const;  // the area that a box in the world covers
    void invalidate(const Area& area);
    void follow(RowRingBuffer::Range wanted, int ahead);

    // Calls draw(area, toClip, shift) for each area that must be drawn, with the surface bound and the drawing limited
    // to the area. The area lies `shift` rows from its place in the world. After `mostRows` rows, the rest is left for
    // the next call.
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
    const std::vector<Area>& changed() const { return _changed; }  // what is left for `repair`

    // Leads from the world to the clip space of a surface of the same width, where row 0 is drawn at `shift`.
    Matrix toClip(int height, int shift) const;
    Matrix toTexture() const;  // leads from the world to a place on the texture (0…1, repeating) and the depth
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
