#include "support/allocations.h"

#include <cstdlib>
#include <new>

static thread_local long count;

long allocations() { return count; }

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>

// Do not replace the sanitizer's own operator new, which it needs to detect mismatched deletes.
extern "C" void __sanitizer_malloc_hook(const volatile void*, size_t) { ++count; }
#else
void* operator new(size_t size) {
    ++count;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif
