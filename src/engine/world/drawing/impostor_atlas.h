#pragma once
#include <cstddef>
#include <vector>

class RenderTarget;

// Packs many impostors into pages. An impostor's pixels wrap from row to row like text, so no space is lost between
// impostors of different sizes. Pages are the layers of array textures, two per texture. There are several textures
// because a single one could only grow by being copied.
class ImpostorAtlas {
public:
    static constexpr int side = 1024, pageSize = side * side;  // in pixels; a page takes 4 MB
    static constexpr int pagesOfTexture = 2;

    ImpostorAtlas() = default;
    ImpostorAtlas(ImpostorAtlas&&) = delete;
    ~ImpostorAtlas() { free(); }

    // Owns a reserved range of pixels on a page, and releases it when destroyed.
    class Room {
    public:
        Room() = default;  // holds no pixels
        Room(Room&& other) noexcept { *this = std::move(other); }
        Room& operator=(Room&& other) noexcept;
        ~Room();
        explicit operator bool() const { return _atlas; }
        int place() const { return _first; }  // the first pixel, counted over all pages; unique to each impostor
        int page() const { return _first / pageSize; }
        int first() const { return _first % pageSize; }
        int pixels() const { return _end - _first; }

    private:
        friend class ImpostorAtlas;
        ImpostorAtlas* _atlas = nullptr;
        int _first = 0, _end = 0;
    };
    Room reserve(int pixels, int mostPages);  // returns an empty Room if none of `mostPages` pages has enough space

    int pages() const { return _pages; }  // pages in use; an emptied page still counts until all are empty
    size_t bytes() const { return _textures.size() * pagesOfTexture * pageSize * 4; }
    // Copies an impostor into its room, from a render target that is as wide as a page. There, the impostor must start
    // in `row`, in the same column as on the page. Pages are never drawn on directly, because Mesa's software renderer
    // would stall whenever they are read.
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
    std::vector<Gap> _gaps;     // free ranges in ascending order; none crosses a page boundary
};
