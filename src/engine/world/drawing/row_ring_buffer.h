#pragma once

// Knows which rows of the world are kept on a surface that follows a moving view. Row n of the world is kept in row n
// modulo the surface's height. So when the view moves on, only the new rows have to be drawn.
class RowRingBuffer {
public:
    RowRingBuffer() = default;
    // `spare` rows of the surface are never kept: they part the first kept row from the last one.
    explicit RowRingBuffer(int height, int spare = 0) : _height(height), _most(height - spare) {}

    struct Range {
        int first = 0, end = 0;
        bool isEmpty() const { return end <= first; }
    };

    // Makes room for the wanted rows and returns those that must be drawn. If any must, up to `ahead` further rows are
    // drawn with them.
    Range follow(Range wanted, int ahead);
    Range kept() const { return _kept; }

    // Calls draw(part, shift) for the parts of a range that lie together on the surface, `shift` rows from their
    // place in the world. Rows that are not kept are left out.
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
