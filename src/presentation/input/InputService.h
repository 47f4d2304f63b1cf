#pragma once
#include "engine/game.h"

// Counts who holds touches or buttons back. One release too many changes nothing.
class BlockCount {
public:
    operator int() const { return _count; }
    BlockCount& operator=(int count) {
        _count = count < 0 ? 0 : count;
        return *this;
    }
    BlockCount& operator++() { return *this = _count + 1; }
    BlockCount& operator--() { return *this = _count - 1; }

private:
    int _count = 0;
};

class InputService {
public:
    static inline PerGame<BlockCount> BlockTouchInputs;  // ++*InputService::BlockTouchInputs
    static inline PerGame<BlockCount> BlockButtonInputs;
};
