#pragma once
#include <memory>

class SoundPerformance;

// Plays scores into samples on a thread of its own: the shortest first and piece by piece, so that a tap never waits
// for a whole tune. Long loops are made only a few seconds ahead of the listener, and end when nobody hears them any
// more.
class SoundWorkshop {
public:
    SoundWorkshop();
    ~SoundWorkshop();

    void add(std::unique_ptr<SoundPerformance> performance);
    bool isBusy() const;             // whether the workshop still works on something that was added
    void wait();                     // waits until there is nothing to do for now
    void suspend(bool isSuspended);  // lets the workshop sleep while nobody hears anything

private:
    struct State;
    std::unique_ptr<State> _state;
};
