#pragma once
#include <atomic>
#include <cstddef>

#include "engine/base/all_cores.h"

// Fits the heap to a renderer in software, which fills a hundred megabytes before the first frame and takes some for
// each later one. Called again, it does nothing.
void prepareHeap();

// Room for surfaces. To get as much as they need at once would hold up a frame, so other threads get it from the system
// before; when this ends, whoever asks for memory next has it.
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
    std::atomic<size_t> _left;  // large pages
    std::atomic<bool> _isGivenUp = false;
    const Filling _filling{*this};
    CoreWork _work;
};
