#include "core/util/Hold.h"

#include "engine/base/attempt.h"
#include "engine/base/game.h"

static PerGame<int> holdsTaken;

Hold::Hold(void (*giveBack)(int number)) : _giveBack(giveBack), _number(++*holdsTaken) {}

Hold& Hold::operator=(Hold&& other) noexcept {
    const Hold old(std::move(*this));  // destroyed last, so that listeners already see the new hold
    _giveBack = other._giveBack;
    _number = std::exchange(other._number, 0);
    return *this;
}

Hold::~Hold() {
    if (_number) attempt([this] { _giveBack(_number); });
}
