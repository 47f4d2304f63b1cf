#pragma once
#include <cstddef>

// The base class of small objects that are created and destroyed many times a second, such as motions and coroutines.
// Freed memory is pooled by size and reused.
class PoolAllocated {
public:
    static void* operator new(size_t size);
    static void operator delete(void* memory, size_t size) noexcept;
};
