#include "engine/draw/heap.h"

#include <malloc.h>
#include <sys/mman.h>

#include <algorithm>
#include <climits>
#include <cstdint>
#include <cstdlib>
#include <utility>

static constexpr size_t largePage = 2 << 20;
static constexpr size_t usualSize = 176 << 20;  // the usual size of the heap once a level is drawn

// Allocates a large block in the heap, and asks the system for huge pages there, because page faults for small pages
// take longer than filling them. Physical memory is used only where something is written.
static char* growInLargePages(size_t bytes) {
    mallopt(M_MMAP_MAX, 0);
    char* part = static_cast<char*>(std::malloc(bytes));
    mallopt(M_MMAP_MAX, 1 << 16);
    if (part) madvise(part + largePage - uintptr_t(part) % largePage, bytes - largePage, MADV_HUGEPAGE);
    return part;
}

static void keepFree(size_t bytes) { mallopt(M_TRIM_THRESHOLD, int(std::min<size_t>(bytes + (64 << 20), INT_MAX))); }

void prepareHeap() {
    static bool isPrepared = false;
    if (std::exchange(isPrepared, true)) return;
    // Keep freed memory in the heap, so that the next frame can reuse it. If the heap has no room for a block of 16 MB
    // or more, such as music, the block is allocated outside the heap, and returned to the system when it is freed.
    mallopt(M_MMAP_THRESHOLD, 16 << 20);
    keepFree(usualSize);
    // All threads share one heap. Otherwise each thread that loads images would get its own, and spend more time on
    // page faults than on reading the file.
    mallopt(M_ARENA_MAX, 1);
    std::free(growInLargePages(usualSize));
}

HeapPrefault::HeapPrefault(size_t bytes) : _memory(growInLargePages(bytes)), _left(_memory ? bytes / largePage : 0) {
    keepFree(usualSize + bytes);
    _work.begin(_left, _filling);
}

HeapPrefault::~HeapPrefault() {
    _isGivenUp = true;
    _work.finish();
    std::free(_memory);
}

void HeapPrefault::Filling::operator()(size_t page) const {
    constexpr size_t smallPage = 4096;
    for (size_t i = 0; i < largePage && !prefault._isGivenUp; i += smallPage)
        prefault._memory[page * largePage + i] = 0;
    --prefault._left;
}
