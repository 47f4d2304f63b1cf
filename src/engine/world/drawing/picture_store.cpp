#include "engine/world/drawing/picture_store.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <utility>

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
        if (pixels > pageSize || _pages >= mostPages) return room;
        const int first = _pages * pageSize;
        if (_pages == _layers) grow(std::clamp(_layers * 2, 1, mostPages));
        ++_pages;
        gap = _gaps.insert(_gaps.end(), {first, first + pageSize});
    }
    room._store = this;
    room._first = gap->first;
    room._end = gap->first += pixels;
    if (gap->first == gap->end) _gaps.erase(gap);
    _used += pixels;
    return room;
}

void PictureStore::release(int first, int end) {
    _used -= end - first;
    if (_used == 0) {
        free();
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

void PictureStore::grow(int layers) {
    const unsigned before = _texture;
    glGenTextures(1, &_texture);
    glBindTexture(GL_TEXTURE_2D_ARRAY, _texture);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, side, side, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    if (before) {
        glCopyImageSubData(before, GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, _texture, GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, side,
                           side, _pages);
        glDeleteTextures(1, &before);
    } else {
        glGenFramebuffers(1, &_surface);
    }
    _layers = layers;
}

void PictureStore::free() {
    if (_texture) glDeleteTextures(1, &_texture);
    if (_surface) glDeleteFramebuffers(1, &_surface);
    _texture = _surface = 0;
    _layers = _pages = 0;
    _gaps.clear();
}

void PictureStore::drawOn(int page) const {
    glBindFramebuffer(GL_FRAMEBUFFER, _surface);
    glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, _texture, 0, page);
}

void PictureStore::bind(int unit) const {
    glActiveTexture(GL_TEXTURE0 + GLenum(unit));
    glBindTexture(GL_TEXTURE_2D_ARRAY, _texture);
}
