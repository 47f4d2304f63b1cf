#pragma once
#include <cstddef>

// The base of small things that come and go many times a second, such as motions and coroutines. Their memory is kept
// for the next one of about the same size.
class Recycled {
public:
    static void* operator new(size_t size);
    static void operator delete(void* memory, size_t size) noexcept;
};
