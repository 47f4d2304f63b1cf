#pragma once
#include <atomic>
#include <cstdint>
#include <memory>

// Stereo sound in memory. One thread fills it from the front while others may already play what is ready.
class SoundSample {
public:
    static constexpr int rate = 48000;

    // `frames` includes the tail that rings on; a looping sound begins anew after `loop` frames while its tail is
    // still heard. 0: it plays once.
    SoundSample(int frames, int loop);
    // A tune that never ends is worked out while it is heard: memory holds a few seconds of it, which are written anew
    // as soon as its only voice has played them.
    struct Flow {
        int from, length;  // the frame of the tune with which it begins, and how long the tune is
    };
    explicit SoundSample(Flow flow);

    const int frames, loop;
    const Flow flow{0, 0};
    std::atomic<int64_t> ready = 0;
    mutable std::atomic<int64_t> heard = 0;  // frames of a flow that its voice has left behind

    bool flows() const { return flow.length > 0; }
    int64_t writable() const { return flows() ? heard + frames - before - after : frames; }
    void write(int64_t frame, float left, float right);
    const int16_t* at(int frame) const { return &_data[size_t(frame + before) * 2]; }
    static constexpr float unit = 1 / 16384.f;  // of the stored numbers; leaves 6 dB above 1

private:
    static constexpr int before = 1, after = 2;  // that reading between two frames touches
    SoundSample(int frames, int loop, Flow flow);
    std::unique_ptr<int16_t[]> _data;
};

// Adds up to 64 samples into one stereo stream that never clips. The game's thread starts and steers voices, the
// device's thread calls `mix`; neither ever waits for the other, and mixing allocates nothing.
class SoundMixer {
public:
    static constexpr int voiceCount = 64;
    static constexpr int block = 256;  // frames; all changes glide over one block, so that nothing clicks

    struct Levels {
        float left = 1, right = 1;
        float speed = 1;
        bool paused = false;
    };

    // For the game's thread. A sample must live until `ended` says that its voice is free again.
    int start(const SoundSample& sample, const Levels& levels);  // the voice, or -1 when all are taken
    void set(int voice, const Levels& levels);
    void stop(int voice, float fadeSeconds);
    void seek(int voice, double seconds);
    double position(int voice) const;  // in seconds
    bool ended(int voice);             // true once after each end, and the voice may be taken anew
    void suspend(bool suspended) { _suspended = suspended; }

    // For the device's thread, or for whoever steps time by hand.
    void mix(float* stereo, int frames);
    void skip(int frames);  // time passes, but nobody listens

private:
    struct Voice {
        enum State { Free, Playing, Ended };
        std::atomic<State> state = Free;
        std::atomic<float> left, right, speed;
        std::atomic<bool> paused;
        std::atomic<float> fade;   // seconds in which it ends; below 0: it plays on
        std::atomic<double> jump;  // the frame to go on from; below 0: none
        std::atomic<double> position;

        // The mixing thread's own while it plays.
        const SoundSample* sample;
        double frame;
        int laps;       // how often a loop has begun anew
        float now[2];   // what `left` and `right` have reached
        float remains;  // of the volume while it fades
        bool rests;
    };

    void mixBlock();
    static void play(Voice& voice, int frames, float* stereo);  // null: nobody listens
    static void advance(Voice& voice, int frames, const float* target, float* stereo);

    Voice _voices[voiceCount];
    std::atomic<bool> _suspended = false;

    // The limiter looks one block ahead: what comes is known before the volume of what is heard is settled.
    float _blocks[2][block * 2] = {};
    int _coming = 0;
    float _gain = 1, _neededGain = 1;
    float _heard[block * 2] = {};
    int _taken = block;
};
