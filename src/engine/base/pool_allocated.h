#pragma once
#include <cstddef>

// The base of small objects that come and go many times a second, such as motions and coroutines. The memory of an
// object is kept for the next one of about the same size.
class PoolAllocated {
public:
    static void* operator new(size_t size);
    static void operator delete(void* memory, size_t size) noexcept;
};
