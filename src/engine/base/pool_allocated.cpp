#include "engine/base/pool_allocated.h"

#include <new>

static constexpr size_t step = 64, largest = 1024;

namespace {
struct Free {
    Free* next;
};

// The free lists of one thread, by size.
struct Store {
    Free* free[largest / step] = {};
    ~Store() {
        for (Free*& first : free) {
            while (first) {
                Free* next = first->next;
                ::operator delete(first);
                first = next;
            }
        }
        isOpen = false;
    }
    static thread_local bool isOpen;
    static thread_local Store here;
};
thread_local bool Store::isOpen = true;
thread_local Store Store::here;
}  // namespace

// Pooling is off under AddressSanitizer, so that it can detect the use of freed memory.
#if __has_feature(address_sanitizer)
static constexpr bool keeps = false;
#else
static constexpr bool keeps = true;
#endif

void* PoolAllocated::operator new(size_t size) {
    if (!keeps || size == 0 || size > largest) return ::operator new(size);
    const size_t place = (size - 1) / step;
    if (Store::isOpen) {
        Free*& first = Store::here.free[place];
        if (Free* memory = first) {
            first = memory->next;
            return memory;
        }
    }
    return ::operator new((place + 1) * step);
}

void PoolAllocated::operator delete(void* memory, size_t size) noexcept {
    if (!keeps || !memory || size == 0 || size > largest || !Store::isOpen) return ::operator delete(memory);
    Free*& first = Store::here.free[(size - 1) / step];
    first = new (memory) Free{first};
}
