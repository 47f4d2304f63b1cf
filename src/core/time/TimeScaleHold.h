#pragma once
#include <algorithm>
#include <vector>

#include "engine/base/game.h"

// Runs the game at the speed `scale` for as long as this hold is kept. Holds end in any order. The latest one counts,
// but if any hold has stopped the game with speed 0, the game stands still.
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
