#pragma once

// Counts who holds touches or buttons back. One release too many changes nothing.
class BlockCount {
public:
    operator int() const { return _count; }
    BlockCount& operator++() {
        ++_count;
        return *this;
    }
    BlockCount& operator--() {
        if (_count > 0) --_count;
        return *this;
    }
    BlockCount& operator=(int count) {  // a new beginning, which no earlier holder can disturb
        _count = count;
        ++_beginnings;
        return *this;
    }

private:
    friend class InputBlockerHolder;
    int _count = 0, _beginnings = 0;
};

// Counts as one block for as long as it exists.
class InputBlockerHolder {
public:
    InputBlockerHolder() = default;  // holds nothing
    explicit InputBlockerHolder(BlockCount& count) : InputBlockerHolder(OfOthers(count)) { ++count; }
    // For a block that somebody else has begun or will begin, and that this one is to end.
    static InputBlockerHolder OfOthers(BlockCount& count) {
        InputBlockerHolder holder;
        holder._count = &count;
        holder._beginning = count._beginnings;
        return holder;
    }
    InputBlockerHolder(InputBlockerHolder&& other) noexcept : _count(other._count), _beginning(other._beginning) {
        other._count = nullptr;
    }
    InputBlockerHolder& operator=(InputBlockerHolder&& other) noexcept {
        InputBlockerHolder old(static_cast<InputBlockerHolder&&>(*this));
        _count = other._count;
        _beginning = other._beginning;
        other._count = nullptr;
        return *this;
    }
    ~InputBlockerHolder() {
        if (_count && _count->_beginnings == _beginning) --*_count;
    }

private:
    BlockCount* _count = nullptr;
    int _beginning = 0;
};
