#include "engine/world/drawing/impostor_atlas.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <utility>

#include "engine/draw/target.h"

ImpostorAtlas::Room& ImpostorAtlas::Room::operator=(Room&& other) noexcept {
    std::swap(_atlas, other._atlas);
    std::swap(_first, other._first);
    std::swap(_end, other._end);
    return *this;
}

ImpostorAtlas::Room::~Room() {
    if (_atlas) _atlas->release(_first, _end);
}

ImpostorAtlas::Room ImpostorAtlas::reserve(int pixels, int mostPages) {
    const auto fits = [pixels](const Gap& gap) { return gap.end - gap.first >= pixels; };
    auto gap = std::ranges::find_if(_gaps, fits);
    Room room;
    if (gap == _gaps.end()) {
        if (pixels > pageSize || _pages >= mostPages) return room;
        const int first = _pages * pageSize;
        if (_pages == int(_textures.size()) * pagesOfTexture) addTexture();
        ++_pages;
        gap = _gaps.insert(_gaps.end(), {first, first + pageSize});
    }
    room._atlas = this;
    room._first = gap->first;
    room._end = gap->first += pixels;
    if (gap->first == gap->end) _gaps.erase(gap);
    _used += pixels;
    return room;
}

void ImpostorAtlas::release(int first, int end) {
    _used -= end - first;
    if (_used == 0) {  // keep the textures: creating new ones would stall a frame
        _gaps.clear();
        _pages = 0;
        return;
    }
    auto gap = _gaps.insert(std::ranges::upper_bound(_gaps, first, {}, &Gap::first), {first, end});
    const auto join = [this](auto left) {
        const auto right = left + 1;
        if (left->end != right->first || right->first % pageSize == 0) return;
        left->end = right->end;
        _gaps.erase(right);
    };
    if (gap + 1 != _gaps.end()) join(gap);
    if (gap != _gaps.begin()) join(--gap);
}

void ImpostorAtlas::addTexture() {
    glGenTextures(1, &_textures.emplace_back());
    glBindTexture(GL_TEXTURE_2D_ARRAY, _textures.back());
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, side, side, pagesOfTexture);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
}

void ImpostorAtlas::free() {
    if (_textures.empty()) return;
    glDeleteTextures(int(_textures.size()), _textures.data());
    _textures.clear();
}

void ImpostorAtlas::fill(const Room& room, const RenderTarget& surface, int row) const {
    const unsigned texture = _textures[size_t(room.page() / pagesOfTexture)];
    int first = room.first(), rest = room._end - room._first;
    // At most three copies: the rest of the first row, all whole rows, and the start of the last row.
    while (rest > 0) {
        const int column = first % side, width = std::min(rest, side - column);
        const int height = width == side ? rest / side : 1;
        glCopyImageSubData(surface.texture().id(), GL_TEXTURE_2D, 0, column, row, 0, texture, GL_TEXTURE_2D_ARRAY, 0,
                           column, first / side, room.page() % pagesOfTexture, width, height, 1);
        first += width * height;
        rest -= width * height;
        row += height;
    }
}

void ImpostorAtlas::bind(int unit, int page) const {
    glActiveTexture(GL_TEXTURE0 + GLenum(unit));
    glBindTexture(GL_TEXTURE_2D_ARRAY, _textures[size_t(page / pagesOfTexture)]);
}
