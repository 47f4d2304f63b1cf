#include "engine/draw/pixel_region.h"

#include <algorithm>
#include <bit>
#include <cmath>

// Returns a bit mask with `count` bits set, starting at bit `first`.
static uint32_t ones(int first, int count) { return uint32_t(((uint64_t(1) << count) - 1) << first); }

void PixelRegion::clear(int width, int height) {
    _width = width;
    _height = height;
    _side = (width + columns - 1) / columns;
    _rows.assign(size_t((height + _side - 1) / _side), 0);
}

template <class Visit>
void PixelRegion::eachRow(const Rect& pixels, Visit visit) const {
    const Rect seen = pixels.intersection({0, 0, float(_width), float(_height)});
    if (!(seen.width > 0 && seen.height > 0)) return;
    const auto squareOf = [this](float pixel) { return int(pixel) / _side; };
    const auto endOf = [this](float pixel) { return (int(std::ceil(pixel)) + _side - 1) / _side; };
    const int left = squareOf(seen.x);
    const uint32_t run = ones(left, endOf(seen.right()) - left);
    for (int row = squareOf(seen.y); row < endOf(seen.top()); ++row) visit(size_t(row), run);
}

void PixelRegion::add(const Rect& pixels) {
    eachRow(pixels, [this](size_t row, uint32_t run) { _rows[row] |= run; });
}

bool PixelRegion::meets(const Rect& pixels) const {
    bool meets = false;
    eachRow(pixels, [&](size_t row, uint32_t run) { meets |= (_rows[row] & run) != 0; });
    return meets;
}

void PixelRegion::add(const PixelRegion& other) {
    for (size_t row = 0; row < _rows.size(); ++row) _rows[row] |= other._rows[row];
}

void PixelRegion::list(std::vector<Rect>& areas) const {
    areas.clear();
    _rest = _rows;
    for (size_t row = 0; row < _rest.size(); ++row) {
        while (_rest[row]) {
            // The next rectangle is a run of squares, continued through the following rows that contain the whole run.
            const int left = std::countr_zero(_rest[row]), count = std::countr_one(_rest[row] >> left);
            const uint32_t run = ones(left, count);
            size_t end = row;
            while (end < _rest.size() && (_rest[end] & run) == run) _rest[end++] &= ~run;
            const int x = left * _side, y = int(row) * _side;
            areas.push_back({float(x), float(y), float(std::min(count * _side, _width - x)),
                             float(std::min(int(end) * _side, _height) - y)});
        }
    }
}
