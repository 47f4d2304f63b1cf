#pragma once
#include <atomic>
#include <cstddef>

#include "engine/base/parallel_for.h"

// Prepares the heap for software rendering, which fills a hundred megabytes before the first frame, and allocates and
// frees some memory in each later frame. Later calls do nothing.
void prepareHeap();

// Prefaults memory for large surfaces on other threads, as page faults would hold up a frame. When the object is
// destroyed, the next allocations can use that memory.
class HeapPrefault {
public:
    explicit HeapPrefault(size_t bytes);
    HeapPrefault(const HeapPrefault&) = delete;
    ~HeapPrefault();
    bool isReady() const { return _left == 0; }

private:
    struct Filling {
        HeapPrefault& prefault;
        void operator()(size_t page) const;
    };

    char* _memory;
    std::atomic<size_t> _left;  // large pages that are still to be prefaulted
    std::atomic<bool> _isGivenUp = false;
    const Filling _filling{*this};
    ParallelJob _work;
};
