#pragma once
#include <cstddef>
#include <vector>

class RenderTarget;

// Packs many impostors. An impostor's rows follow each other like the lines of a text, so no room is lost between
// impostors of different sizes. A texture has two pages as its layers. There are several textures, as a single one
// could only grow by being copied.
class ImpostorAtlas {
public:
    static constexpr int side = 1024, pageSize = side * side;  // in pixels; a page takes 4 MB
    static constexpr int pagesOfTexture = 2;

    ImpostorAtlas() = default;
    ImpostorAtlas(ImpostorAtlas&&) = delete;
    ~ImpostorAtlas() { free(); }

    // Pixels of a page that are reserved for as long as this object lives.
    class Room {
    public:
        Room() = default;  // holds no pixels
        Room(Room&& other) noexcept { *this = std::move(other); }
        Room& operator=(Room&& other) noexcept;
        ~Room();
        explicit operator bool() const { return _atlas; }
        int place() const { return _first; }  // the first pixel; no other impostor has the same
        int page() const { return _first / pageSize; }
        int first() const { return _first % pageSize; }
        int pixels() const { return _end - _first; }

    private:
        friend class ImpostorAtlas;
        ImpostorAtlas* _atlas = nullptr;
        int _first = 0, _end = 0;
    };
    Room reserve(int pixels, int mostPages);  // returns an empty Room if `mostPages` pages have no room for it

    int pages() const { return _pages; }  // how many pages are in use; a page counts until all are empty
    size_t bytes() const { return _textures.size() * pagesOfTexture * pageSize * 4; }
    // Copies an impostor into its room from a surface that is as wide as a page. On the surface, it begins in this row,
    // and its pixels lie as they will on the page. Nothing is drawn on a page itself: Mesa's software renderer would
    // then wait whenever that page is read.
    void fill(const Room& room, const RenderTarget& surface, int row) const;
    void bind(int unit, int page) const;  // binds the page's texture, which shaders read as a sampler2DArray

private:
    struct Gap {
        int first, end;
    };
    void release(int first, int end);
    void addTexture();
    void free();

    std::vector<unsigned> _textures;
    int _pages = 0, _used = 0;  // `_used` counts pixels
    std::vector<Gap> _gaps;     // sorted by their place; no gap reaches beyond its page
};
