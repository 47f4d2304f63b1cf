#pragma once
#include <memory>

class SoundPerformance;

// Plays scores into samples on a thread of its own: the shortest first and piece by piece, so that a tap never waits
// for a tune. Tunes that flow stay a few seconds ahead of who hears them, and end when nobody does.
class SoundWorkshop {
public:
    SoundWorkshop();
    ~SoundWorkshop();

    void add(std::unique_ptr<SoundPerformance> performance);
    bool isBusy() const;             // with what was added
    void wait();                     // until there is nothing to do for now
    void suspend(bool isSuspended);  // while nobody hears anything, no tune needs to go on

private:
    struct State;
    std::unique_ptr<State> _state;
};
