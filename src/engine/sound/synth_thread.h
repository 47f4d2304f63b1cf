#pragma once
#include <memory>

class ScoreSynth;

// Synthesises scores into samples on its own thread. Works in small pieces, shortest sound first, so that a button
// click does not wait for a whole tune. Long loops are synthesised a few seconds ahead of playback, until nobody uses
// them any more.
class SoundSynthThread {
public:
    SoundSynthThread();
    ~SoundSynthThread();

    void add(std::unique_ptr<ScoreSynth> synth);
    bool isBusy() const;             // whether newly added scores are still being synthesised
    void wait();                     // blocks until there is nothing left to synthesise for now
    void suspend(bool isSuspended);  // pauses or resumes the periodic check for long loops that need more sound

private:
    struct State;
    std::unique_ptr<State> _state;
};
