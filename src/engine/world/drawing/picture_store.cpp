#include "engine/world/drawing/picture_store.h"

#include <algorithm>

PictureStore::Room& PictureStore::Room::operator=(Room&& other) noexcept {
    std::swap(_store, other._store);
    std::swap(_first, other._first);
    std::swap(_end, other._end);
    return *this;
}

PictureStore::Room::~Room() {
    if (_store) _store->release(_first, _end);
}

PictureStore::Room PictureStore::reserve(int pixels, int mostPages) {
    const auto fits = [pixels](const Gap& gap) { return gap.end - gap.first >= pixels; };
    auto gap = std::ranges::find_if(_gaps, fits);
    Room room;
    if (gap == _gaps.end()) {
        if (pixels > pageSize || int(pages()) >= mostPages) return room;
        const int first = int(pages()) * pageSize;
        _pages.emplace_back();
        gap = _gaps.insert(_gaps.end(), {first, first + pageSize});
    }
    room._store = this;
    room._first = gap->first;
    room._end = gap->first += pixels;
    if (gap->first == gap->end) _gaps.erase(gap);
    RenderTarget& page = _pages[size_t(room.page())];
    if (!page.id()) page = RenderTarget(side, side);
    return room;
}

void PictureStore::release(int first, int end) {
    auto gap = _gaps.insert(std::ranges::upper_bound(_gaps, first, {}, &Gap::first), {first, end});
    const auto join = [this](auto left) {
        const auto right = left + 1;
        if (left->end != right->first || right->first % pageSize == 0) return;
        left->end = right->end;
        _gaps.erase(right);
    };
    if (gap + 1 != _gaps.end()) join(gap);
    if (gap != _gaps.begin()) join(--gap);
    if (gap->end - gap->first == pageSize) _pages[size_t(gap->first / pageSize)] = {};
}
