#pragma once

// Tracks which pixel rows of the world are stored on a surface that scrolls with the view. World row n is stored in row
// n modulo the surface's height. So when the view scrolls, only new rows have to be drawn.
class RowRingBuffer {
public:
    RowRingBuffer() = default;
    // `spare` rows of the surface stay unused. They separate the first stored row from the last one.
    explicit RowRingBuffer(int height, int spare = 0) : _height(height), _most(height - spare) {}

    struct Range {
        int first = 0, end = 0;
        bool isEmpty() const { return end <= first; }
    };

    // Makes room for the wanted rows, and returns the rows that must be drawn. If there are any, they include up to
    // `ahead` rows beyond the wanted ones.
    Range follow(Range wanted, int ahead);
    Range kept() const { return _kept; }

    // Calls draw(part, shift) for each part of a range that is contiguous on the surface. World row n is stored in row
    // n + `shift`. Rows that are not stored are skipped.
    template <class Draw>
    void place(Range range, Draw draw) const {
        if (range.first < _kept.first) range.first = _kept.first;
        if (range.end > _kept.end) range.end = _kept.end;
        while (!range.isEmpty()) {
            const int turns = range.first >= 0 ? range.first / _height : -((_height - 1 - range.first) / _height);
            const int seam = (turns + 1) * _height;
            const Range part = {range.first, range.end < seam ? range.end : seam};
            draw(part, -turns * _height);
            range.first = part.end;
        }
    }

private:
    int _height = 1, _most = 1;
    Range _kept;
};
