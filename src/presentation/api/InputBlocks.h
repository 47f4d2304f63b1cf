#pragma once

// Counts the active blocks on an input, such as touches. Surplus releases are ignored.
class InputBlockerCount {
public:
    operator int() const { return _count; }
    InputBlockerCount& operator++() {
        ++_count;
        return *this;
    }
    InputBlockerCount& operator--() {
        if (_count > 0) --_count;
        return *this;
    }
    void BeginAnew() {  // removes all blocks; existing holders no longer have an effect
        _count = 0;
        ++_beginnings;
    }

private:
    friend class InputBlockerHolder;
    int _count = 0, _beginnings = 0;
};

// Adds one to an InputBlockerCount for as long as this object exists.
class InputBlockerHolder {
public:
    InputBlockerHolder() = default;  // blocks nothing
    explicit InputBlockerHolder(InputBlockerCount& count) : _count(&count), _beginning(count._beginnings) { ++count; }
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
    InputBlockerCount* _count = nullptr;
    int _beginning = 0;
};
