#pragma once
#include "engine/base/game.h"

// Returns the seconds since the computer was started, including the time it was asleep.
double secondsSinceBoot();

inline PerGame<int> targetFrameRate = 60;

// Lowers the frame rate to save power when the game has not been touched for a few seconds. The rate drops further
// after a minute, or if the window does not have the focus.
class Rest {
public:
    static void endByTouch();  // restores the full frame rate for a few seconds
    // Call this when something new appears, such as a popup. Restores the full frame rate for a few seconds, but only
    // while the window has the focus.
    static void endByNews();
    static void setFocus(bool hasFocus);
    static int frameRate();
    static bool isOn();  // whether the frame rate is below the target

    // Keeps the full frame rate while it exists, for example during a mini-game. Has no effect if the window does not
    // have the focus, or after five minutes without a touch.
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

// Limits the frame rate to the target, or to the lower rate that Rest sets.
class FramePace {
public:
    FramePace() { restart(); }
    void restart();      // call this after a pause, to exclude the pause from the next frame time
    double nextFrame();  // waits for the next frame; returns the seconds since the previous one, at most 1/3
    bool stoodStill() const { return _stoodStill; }  // whether no frame began for over 2 seconds, e.g. during sleep
    double secondsSinceFrameStart() const { return secondsSinceBoot() - _last; }

private:
    void waitUntilDue();

    double _last, _due;
    bool _stoodStill = false;
};
