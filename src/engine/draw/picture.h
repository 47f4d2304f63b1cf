#pragma once
#include <memory>
#include <string>
#include <vector>

// An allocator for vectors whose new elements need no zeros, as all of them are filled at once.
template <class T>
struct NonZeroingAllocator : std::allocator<T> {
    void construct(T* place) { new (place) T; }
};
using Pixels = std::vector<unsigned char, NonZeroingAllocator<unsigned char>>;

// Premultiplies the colours of some pixels with alpha, as textures need it to blend. `to` may be the same place as
// `from`. Returns true when all pixels are opaque.
bool premultiplyAlpha(const unsigned char* from, unsigned char* to, int count);

// Pixels in memory: four bytes each (RGBA), rows from top to bottom.
struct Picture {
    int width = 0, height = 0;
    Pixels pixels;

    Picture() = default;
    Picture(int width, int height) : width(width), height(height), pixels(size_t(width) * height * 4) {}
    bool isEmpty() const { return pixels.empty(); }
    unsigned char* at(int x, int y) { return &pixels[(size_t(y) * width + x) * 4]; }
    const unsigned char* at(int x, int y) const { return &pixels[(size_t(y) * width + x) * 4]; }

    Picture shrunk(int width, int height) const;  // the picture in this size, as the graphics card would show it
    Picture halved() const;                       // the picture in half its size; each pixel mixes four

    // Returns an empty picture, and logs the reason, when the file cannot be read.
    static Picture readPng(const std::string& path);
    static Picture readSvg(const std::string& path, int width, int height);  // fitted into this size
    bool writePng(const std::string& path) const;
};
