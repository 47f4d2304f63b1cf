#pragma once
#include <memory>

class SoundPerformance;

// Plays scores into samples on a thread of its own: the shortest first and piece by piece, so that a tap never waits
// for a tune.
class SoundWorkshop {
public:
    SoundWorkshop();
    ~SoundWorkshop();

    void add(std::unique_ptr<SoundPerformance> performance);
    bool isBusy() const;
    void wait();  // until everything is played

private:
    struct State;
    std::unique_ptr<State> _state;
};
