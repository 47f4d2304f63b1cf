#pragma once
#include <memory>

class ScoreSynth;

// Synthesises scores into samples on a thread of its own: the shortest first and piece by piece, so that a tap never
// waits for a whole tune. Long loops are made only a few seconds ahead of the listener, and end when nobody hears them
// any more.
class SoundSynthThread {
public:
    SoundSynthThread();
    ~SoundSynthThread();

    void add(std::unique_ptr<ScoreSynth> synth);
    bool isBusy() const;             // whether the thread still works on something that was added
    void wait();                     // waits until there is nothing to do for now
    void suspend(bool isSuspended);  // lets the thread sleep while nobody hears anything

private:
    struct State;
    std::unique_ptr<State> _state;
};
