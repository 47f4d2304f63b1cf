#pragma once
#include <algorithm>
#include <vector>

#include "engine/base/game.h"

// Sets the game's time scale for the lifetime of this hold. Holds can end in any order. The most recent one applies,
// except that any hold with a scale of 0 pauses the game.
class TimeScaleHold {
public:
    explicit TimeScaleHold(double scale) : _scale(scale) {
        if (_all->empty()) _without = Game::current().timeScale;
        _all->push_back(this);
        Apply();
    }
    TimeScaleHold(const TimeScaleHold&) = delete;
    ~TimeScaleHold() {
        std::erase(*_all, this);
        Apply();
    }

private:
    static void Apply() {
        const bool isStopped = std::ranges::count(*_all, 0, &TimeScaleHold::_scale) > 0;
        Game::current().timeScale = _all->empty() ? *_without : isStopped ? 0 : _all->back()->_scale;
    }

    const double _scale;
    static inline PerGame<std::vector<const TimeScaleHold*>> _all;
    static inline PerGame<double> _without = 1;
};
