#pragma once
#include <cstdint>
#include <vector>

#include "engine/math/math.h"

// A part of a picture that is to be drawn anew, kept as a grid of squares. So areas that lie apart do not grow into one
// large rectangle, and areas that overlap count once.
class PixelRegion {
public:
    static constexpr Rect everywhere{0, 0, 1e5f, 1e5f};

    void clear(int width, int height);   // empties the region; the size is that of the picture
    void add(const Rect& pixels);        // adds only the part that lies within the picture
    void add(const PixelRegion& other);  // the other region must belong to the same picture
    bool meets(const Rect& pixels) const;

    // Lists rectangles of whole pixels that cover the region and do not overlap.
    void list(std::vector<Rect>& areas) const;

private:
    static constexpr int columns = 16;

    // Calls visit(row, run) for each row of squares that lie at these pixels.
    template <class Visit>
    void eachRow(const Rect& pixels, Visit visit) const;

    int _width = 0, _height = 0, _side = 1;
    std::vector<uint32_t> _rows;          // a bit for each square
    mutable std::vector<uint32_t> _rest;  // the squares that `list` still has to cover
};
