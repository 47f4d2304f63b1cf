#pragma once
#include "engine/base/game.h"

// Unlike those of the steady clock, these seconds go on while the computer sleeps.
double secondsSinceBoot();

inline PerGame<int> targetFrameRate = 60;

// A game that nobody touches rests after some seconds: it shows fewer frames, so that the machine stays cool. After a
// minute, and without the window's focus, it shows fewer still.
class Rest {
public:
    static void endByTouch();  // all frames are shown from the next one on, and for some seconds
    static void endByNews();   // the same for what comes into sight, such as a popup, if the window has the focus
    static void setFocus(bool hasFocus);
    static int frameRate();
    static bool isOn();  // frames come less often than the target says

    // There is no rest while one of these is kept, as in a mini-game.
    class [[nodiscard]] Ban {
    public:
        Ban();
        ~Ban();
        Ban(const Ban&) = delete;
    };

private:
    friend class FramePace;
    struct State;
    static State& state();
};

// Lets frames follow each other as the display shows them, and no faster than the target or a rest allows.
class FramePace {
public:
    FramePace() { restart(); }
    void restart();                                  // after a pause, which is not part of any frame
    double nextFrame();                              // waits until it is due; gives the seconds since the last one
    bool stoodStill() const { return _stoodStill; }  // for seconds before this frame: asleep, stopped or starved
    double worked() const { return secondsSinceBoot() - _last; }  // since this frame began

private:
    void waitUntilDue();

    double _last, _due;
    bool _stoodStill = false;
};
