#pragma once
#include "engine/base/game.h"

// Since some moment. Unlike the steady clock, it goes on while the computer sleeps.
double secondsSinceBoot();

inline PerGame<int> targetFrameRate = 60;

// Lets frames follow each other as the display shows them, and no faster than the target.
class FramePace {
public:
    FramePace() { restart(); }
    void restart();                                  // after a pause, which is not part of any frame
    double nextFrame();                              // waits until it is due; gives the seconds since the last one
    bool stoodStill() const { return _stoodStill; }  // for seconds before this frame: asleep, stopped or starved

private:
    double _last, _due;
    bool _stoodStill = false;
};
