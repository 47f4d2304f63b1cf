#pragma once
#include <cstddef>
#include <vector>

class RenderTarget;

// Room for many small pictures. A picture's rows follow each other like the lines of a text, so pictures of all sizes
// fill a page without gaps. Some pages are layers of one texture: each texture costs a draw call, but a single one
// could only grow by being copied.
class PictureStore {
public:
    static constexpr int side = 1024, pageSize = side * side;  // in pixels; a page takes 4 MB
    static constexpr int pagesOfTexture = 2;

    PictureStore() = default;
    PictureStore(PictureStore&&) = delete;
    ~PictureStore() { free(); }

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
        int pixels() const { return _end - _first; }

    private:
        friend class PictureStore;
        PictureStore* _store = nullptr;
        int _first = 0, _end = 0;
    };
    Room reserve(int pixels, int mostPages);  // none where all is full

    int pages() const { return _pages; }  // they stay until all are empty
    size_t bytes() const { return _textures.size() * pagesOfTexture * pageSize * 4; }
    // Takes a picture from a surface that is as wide as a page, where it lies from this row on as it will on its page.
    // Mesa's software renderer would wait whenever a page is read that has once been drawn on.
    void fill(const Room& room, const RenderTarget& surface, int row) const;
    void bind(int unit, int page) const;  // its texture, for shaders, which read it as a sampler2DArray

private:
    struct Gap {
        int first, end;
    };
    void release(int first, int end);
    void addTexture();
    void free();

    std::vector<unsigned> _textures;
    int _pages = 0, _used = 0;  // the second in pixels
    std::vector<Gap> _gaps;     // in their order; none reaches beyond its page
};
