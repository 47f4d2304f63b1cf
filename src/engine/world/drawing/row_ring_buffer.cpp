#include "engine/world/drawing/row_ring_buffer.h"

#include <algorithm>

RowRingBuffer::Range RowRingBuffer::follow(Range wanted, int ahead) {
    if (wanted.first >= _kept.first && wanted.end <= _kept.end) return {};
    if (_kept.isEmpty() || wanted.first >= _kept.end || wanted.end <= _kept.first) {
        _kept = {wanted.first, std::min(wanted.end + ahead, wanted.first + _most)};
        return _kept;
    }
    Range missing;
    if (wanted.end > _kept.end) {
        missing = {_kept.end, std::min(wanted.end + ahead, wanted.first + _most)};
        _kept = {std::max(_kept.first, missing.end - _most), missing.end};
    } else {
        missing = {std::max(wanted.first - ahead, wanted.end - _most), _kept.first};
        _kept = {missing.first, std::min(_kept.end, missing.first + _most)};
    }
    return missing;
}
