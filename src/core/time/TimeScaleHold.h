#pragma once
#include <utility>

#include "engine/base/game.h"

// The game runs at this speed until it is given back.
class TimeScaleHold {
public:
    explicit TimeScaleHold(double scale) : _before(std::exchange(Game::current().timeScale, scale)) {}
    TimeScaleHold(const TimeScaleHold&) = delete;
    ~TimeScaleHold() { Game::current().timeScale = _before; }

private:
    double _before;
};
