#pragma once
#include <algorithm>

#include "engine/world/models/node.h"
#include "engine/world/models/shape.h"

// An internal header for the files that create the shapes.

inline constexpr float fullTurn = 6.28318531f;

// Reads the tessellation settings of a node.
struct TessellationReader {
    static constexpr int most = 96;
    static constexpr int mostPoints = 400;  // a line is not rounded or smoothed if it would get more points than this

    NodeReader& node;
    float detail;
    bool fixed;  // whether `segments` ignores `detail`; true for nodes with "facet" or "crease"

    int read(const char* name, int otherwise, int least = 1);
    int segments(int otherwise);  // the number of steps around the shape
    int stepsBetweenPoints();     // the number of steps from one point of a line to the next
};

// Builds a surface from rows of points. All rows have the same number of points, or a single one where the surface
// closes.
class Loft {
public:
    explicit Loft(Shape& shape) : _shape(shape) {}

    void addRow(const std::vector<Vec3>& points) {
        _rows.push_back({uint32_t(_shape.points.size()), uint32_t(points.size())});
        _shape.points.insert(_shape.points.end(), points.begin(), points.end());
    }
    void closeRows() { _rows.push_back(_rows.front()); }

    // Connects neighbouring rows with triangles. If `around` is true, also connects the last column to the first.
    // `second(row, column)` returns whether the triangles there have the second colour.
    template <class Second>
    void join(bool around, Second second) {
        for (size_t i = 0; i + 1 < _rows.size(); ++i) {
            const Row low = _rows[i], high = _rows[i + 1];
            const uint32_t count = std::max(low.count, high.count);
            for (uint32_t k = 0; k + (around ? 0 : 1) < count; ++k) {
                const uint32_t next = (k + 1) % count;
                const uint32_t a = low.at(k), b = low.at(next), c = high.at(next), d = high.at(k);
                if (a != b) _shape.triangles.push_back({{a, b, c}, second(i, k)});
                if (c != d) _shape.triangles.push_back({{a, c, d}, second(i, k)});
            }
        }
    }
    void join() {
        join(true, [](size_t, size_t) { return false; });
    }

private:
    struct Row {
        uint32_t first, count;
        uint32_t at(uint32_t column) const { return first + (count == 1 ? 0 : column); }
    };
    Shape& _shape;
    std::vector<Row> _rows;
};

// These functions create shapes by revolving a profile around the y axis.

Shape makeSphere(TessellationReader steps);
Shape makeCapsule(TessellationReader steps);
Shape makeCylinder(TessellationReader steps, bool cone);
Shape makeTorus(TessellationReader steps);
Shape makeLathe(TessellationReader steps);

// These functions create shapes by sweeping a cross section along a line.

Shape makeExtrude(TessellationReader steps);
Shape makeTube(TessellationReader steps);
