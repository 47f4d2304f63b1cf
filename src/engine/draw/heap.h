#pragma once
#include <atomic>
#include <cstddef>

#include "engine/base/parallel_for.h"

// Tunes the heap for software rendering, which fills a hundred megabytes before the first frame, and then allocates and
// frees some memory every frame. Further calls are no-ops.
void prepareHeap();

// Prefaults memory for large render targets on other threads, so that page faults do not stall a frame. Destroy this
// object to make the memory available to the next allocations.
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
    std::atomic<size_t> _left;  // number of huge pages that are not yet prefaulted
    std::atomic<bool> _isGivenUp = false;
    const Filling _filling{*this};
    ParallelJob _work;
};
