#pragma once
#include <atomic>
#include <cstddef>

#include "engine/base/all_cores.h"

// Prepares the heap for a renderer in software, which fills a hundred megabytes before the first frame, and allocates
// and frees some memory in each later frame. Later calls do nothing.
void prepareHeap();

// Gets memory for large surfaces from the system in advance, on other threads, as getting it would hold up a frame.
// When the object is destroyed, the next allocations can use that memory.
class HeapRoom {
public:
    explicit HeapRoom(size_t bytes);
    HeapRoom(const HeapRoom&) = delete;
    ~HeapRoom();
    bool isReady() const { return _left == 0; }

private:
    struct Filling {
        HeapRoom& room;
        void operator()(size_t page) const;
    };

    char* _room;
    std::atomic<size_t> _left;  // large pages that are still to be fetched
    std::atomic<bool> _isGivenUp = false;
    const Filling _filling{*this};
    CoreWork _work;
};
