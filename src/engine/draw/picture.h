#pragma once
#include <memory>
#include <string>
#include <vector>

// An allocator that leaves new elements uninitialised, for vectors that are filled completely after they are resized.
template <class T>
struct NonZeroingAllocator : std::allocator<T> {
    void construct(T* place) { new (place) T; }
};
using Pixels = std::vector<unsigned char, NonZeroingAllocator<unsigned char>>;

// Premultiplies `count` RGBA pixels by their alpha. `to` may equal `from`. Returns whether all pixels are opaque.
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

    Picture shrunk(int width, int height) const;  // scaled down to this size, with bilinear filtering
    Picture halved() const;                       // scaled down to half the size; each pixel blends four

    // Loads an image file. If the file cannot be read, logs the reason and returns an empty picture.
    static Picture readPng(const std::string& path);
    static Picture readSvg(const std::string& path, int width, int height);  // scaled to fit this size
    bool writePng(const std::string& path) const;
};
