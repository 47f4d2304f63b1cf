#include "engine/draw/heap.h"

#include <malloc.h>
#include <sys/mman.h>

#include <cstdint>
#include <cstdlib>
#include <utility>

static constexpr size_t largePage = 2 << 20;
static constexpr size_t usualSize = 176 << 20;  // of the heap, once a level is drawn

// The system gives memory page by page, which takes longer than to fill it. So the heap gets its usual size at once, to
// be filled in large pages; until then, none of it is used.
static void growInLargePages() {
    mallopt(M_MMAP_MAX, 0);
    char* heap = static_cast<char*>(std::malloc(usualSize));
    mallopt(M_MMAP_MAX, 1 << 16);
    if (!heap) return;
    madvise(heap + largePage - uintptr_t(heap) % largePage, usualSize - largePage, MADV_HUGEPAGE);
    std::free(heap);
}

void prepareHeap() {
    static bool isPrepared = false;
    if (std::exchange(isPrepared, true)) return;
    // What a frame has freed stays for the next one. What is larger than any frame, such as a tune, does go back once
    // the heap is full: its place would stay empty for long.
    mallopt(M_MMAP_THRESHOLD, 16 << 20);
    mallopt(M_TRIM_THRESHOLD, int(usualSize) + (64 << 20));
    // All threads share what is there already. Each would else get memory of its own for the pictures that it reads,
    // and wait longer for its pages than for the file.
    mallopt(M_ARENA_MAX, 1);
    growInLargePages();
}
