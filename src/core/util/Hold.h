#pragma once
#include <utility>

// RAII base class for temporary states, such as a lock. The state ends when the hold is destroyed or another hold is
// assigned to it. Holds are numbered, so that they can end in any order, and do nothing if their state is already over.
class Hold {
public:
    Hold() = default;  // holds nothing
    Hold(Hold&& other) noexcept : _giveBack(other._giveBack), _number(std::exchange(other._number, 0)) {}
    Hold& operator=(Hold&& other) noexcept;
    ~Hold();
    explicit operator bool() const { return _number != 0; }

protected:
    explicit Hold(void (*giveBack)(int number));
    int Number() const { return _number; }

private:
    void (*_giveBack)(int number) = nullptr;
    int _number = 0;
};
