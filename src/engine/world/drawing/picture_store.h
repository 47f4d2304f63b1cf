#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "engine/draw/target.h"

// Room on surfaces for many small pictures. A picture's rows follow each other like the lines of a text, so pictures of
// all sizes fill a page without gaps.
class PictureStore {
public:
    static constexpr int side = 1024, pageSize = side * side;  // in pixels; a page takes 4 MB

    // Some pixels of a page, for as long as it is kept.
    class Room {
    public:
        Room() = default;  // none
        Room(Room&& other) noexcept { *this = std::move(other); }
        Room& operator=(Room&& other) noexcept;
        ~Room();
        explicit operator bool() const { return _store; }
        int place() const { return _first; }  // no other picture has the same
        int page() const { return _first / pageSize; }
        int first() const { return _first % pageSize; }

    private:
        friend class PictureStore;
        PictureStore* _store = nullptr;
        int _first = 0, _end = 0;
    };
    Room reserve(int pixels, int mostPages);  // none where all is full

    size_t pages() const { return _pages.size(); }
    const RenderTarget& page(size_t index) const { return _pages[index]; }
    size_t pagesInUse() const { return size_t(std::ranges::count_if(_pages, &RenderTarget::id)); }

private:
    struct Gap {
        int first, end;
    };
    void release(int first, int end);

    std::vector<RenderTarget> _pages;  // empty ones are freed
    std::vector<Gap> _gaps;            // in their order; none reaches beyond its page
};
