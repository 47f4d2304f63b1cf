#pragma once

// Lets frames follow each other as the display shows them, at most 60 a second.
class FramePace {
public:
    FramePace() { restart(); }
    void restart();      // after a pause, which is not part of any frame
    double nextFrame();  // waits until it is due; gives the seconds since the last one

private:
    double _last, _due;
};
