#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "level/grid/LevelGridShape.h"

// A set of grid cells. Ignores cells outside the columns, before the first row or beyond LastRow.
class GridCellSet {
public:
    void Add(GridVector cell) {
        if (!CanHold(cell)) return;
        const size_t row = cell.z - FirstRow;
        if (row >= _rows.size()) _rows.resize(row + 1);
        _rows[row] |= 1 << cell.x;
    }
    void Add(const std::vector<GridVector>& cells) {
        for (const GridVector cell : cells) Add(cell);
    }
    void Remove(GridVector cell) {
        if (Contains(cell)) _rows[cell.z - FirstRow] &= ~(1 << cell.x);
    }
    void Remove(const GridCellSet& cells) {
        for (size_t i = 0; i < std::min(_rows.size(), cells._rows.size()); ++i) _rows[i] &= ~cells._rows[i];
    }
    bool Contains(GridVector cell) const {
        return CanHold(cell) && size_t(cell.z - FirstRow) < _rows.size() && _rows[cell.z - FirstRow] >> cell.x & 1;
    }
    bool ContainsAny(const std::vector<GridVector>& cells) const {
        for (const GridVector cell : cells) {
            if (Contains(cell)) return true;
        }
        return false;
    }
    // Returns the furthest row that contains a cell of the set, looking no further than row `upTo`.
    std::optional<int> FurthestZ(int upTo = LastRow) const {
        for (int z = std::min(upTo, int(_rows.size()) + FirstRow - 1); z >= FirstRow; --z) {
            if (_rows[z - FirstRow]) return z;
        }
        return {};
    }

private:
    static constexpr int FirstRow = LevelGridShape::FirstRow, LastRow = 10000;
    static bool CanHold(GridVector cell) {
        return cell.x >= 0 && cell.x < LevelGridShape::Columns && cell.z >= FirstRow && cell.z <= LastRow;
    }
    std::vector<uint8_t> _rows;  // a bit mask of columns for each row
};
