#pragma once
#include <cstdint>
#include <vector>

#include "engine/math/math.h"

// The dirty region of an image: the areas that must be redrawn, stored as a grid of squares. Distant areas are not
// merged into one large rectangle, and overlapping areas count only once.
class PixelRegion {
public:
    static constexpr Rect everywhere{0, 0, 1e5f, 1e5f};

    void clear(int width, int height);   // empties the region, and sets the size of the image
    void add(const Rect& pixels);        // ignores what is outside the image
    void add(const PixelRegion& other);  // `other` must be a region of the same image
    bool meets(const Rect& pixels) const;

    // Lists rectangles of whole pixels that cover the region and do not overlap.
    void list(std::vector<Rect>& areas) const;

private:
    static constexpr int columns = 16;

    // Calls visit(row, run) for each row of squares that the pixels touch. `run` has a bit set for each touched square.
    template <class Visit>
    void eachRow(const Rect& pixels, Visit visit) const;

    int _width = 0, _height = 0, _side = 1;
    std::vector<uint32_t> _rows;          // a bit mask of dirty squares for each row
    mutable std::vector<uint32_t> _rest;  // the squares that `list` still has to cover
};
