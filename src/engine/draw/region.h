#pragma once
#include <cstdint>
#include <vector>

#include "engine/math/math.h"

// A part of a picture, counted in squares: what lies apart does not grow into one large rectangle, and what overlaps
// counts once.
class Region {
public:
    static constexpr Rect everywhere{0, 0, 1e5f, 1e5f};

    void clear(int width, int height);  // of the picture
    void add(const Rect& pixels);       // what of it lies in the picture
    void add(const Region& other);      // of the same picture
    bool meets(const Rect& pixels) const;

    // Rectangles of whole pixels that cover all of it and do not overlap.
    void list(std::vector<Rect>& areas) const;

private:
    static constexpr int columns = 16;

    // Calls visit(row, run) for each row of squares that lie at these pixels.
    template <class Visit>
    void eachRow(const Rect& pixels, Visit visit) const;

    int _width = 0, _height = 0, _side = 1;
    std::vector<uint32_t> _rows;          // a bit for each square
    mutable std::vector<uint32_t> _rest;  // while they are listed
};
