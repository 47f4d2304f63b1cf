#pragma once
#include <utility>

// Stands for something borrowed, which is given back when this object ends or another hold is assigned to it. The
// lender knows each hold by its number, so holds may end in any order, and a hold that the lender has forgotten gives
// back nothing.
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
