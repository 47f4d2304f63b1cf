#include "engine/draw/heap.h"

#include <malloc.h>
#include <sys/mman.h>

#include <algorithm>
#include <climits>
#include <cstdint>
#include <cstdlib>
#include <utility>

static constexpr size_t largePage = 2 << 20;
static constexpr size_t usualSize = 176 << 20;  // of the heap, once a level is drawn

// The system gives memory page by page, which takes longer than to fill it. So the heap grows by such a part at once,
// to be filled in large pages; until then, none of it is used.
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
    // What a frame has freed stays for the next one. What is larger than any frame, such as a tune, does go back once
    // the heap is full: its place would stay empty for long.
    mallopt(M_MMAP_THRESHOLD, 16 << 20);
    keepFree(usualSize);
    // All threads share what is there already. Each would else get memory of its own for the pictures that it reads,
    // and wait longer for its pages than for the file.
    mallopt(M_ARENA_MAX, 1);
    std::free(growInLargePages(usualSize));
}

HeapRoom::HeapRoom(size_t bytes) : _room(growInLargePages(bytes)), _left(_room ? bytes / largePage : 0) {
    keepFree(usualSize + bytes);
    _work.begin(_left, _filling);
}

HeapRoom::~HeapRoom() {
    _isGivenUp = true;
    _work.finish();
    std::free(_room);
}

void HeapRoom::Filling::operator()(size_t page) const {
    constexpr size_t smallPage = 4096;
    for (size_t i = 0; i < largePage && !room._isGivenUp; i += smallPage) room._room[page * largePage + i] = 0;
    --room._left;
}
