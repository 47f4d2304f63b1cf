#pragma once
#include "engine/base/game.h"

// Returns the seconds since the computer was started. They also count while the computer sleeps.
double secondsSinceBoot();

inline PerGame<int> targetFrameRate = 60;

// A game that nobody touches rests after some seconds: it shows fewer frames, so that the machine stays cool. After a
// minute, and without the window's focus, it shows fewer still.
class Rest {
public:
    static void endByTouch();  // shows all frames again from the next one on, for some seconds
    // Ends the rest when something new appears, such as a popup, but only if the window has the focus.
    static void endByNews();
    static void setFocus(bool hasFocus);
    static int frameRate();
    static bool isOn();  // whether frames come less often than the target rate

    // While a Ban exists, for example during a mini-game, the game does not rest as long as its window has the focus. A
    // screen may also wait for a touch that never comes, so after five minutes without one the game rests all the same.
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
    void restart();      // call this after a pause, so that the pause is not part of a frame
    double nextFrame();  // waits for the next frame; returns the seconds since the last one, at most 1/3
    bool stoodStill() const { return _stoodStill; }  // whether no frame came for seconds, as after the computer's sleep
    double secondsSinceFrameStart() const { return secondsSinceBoot() - _last; }

private:
    void waitUntilDue();

    double _last, _due;
    bool _stoodStill = false;
};
