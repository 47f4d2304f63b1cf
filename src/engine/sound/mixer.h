#pragma once
#include <atomic>
#include <cstdint>
#include <memory>

// Stereo sound in memory. One thread fills it from the front while others may already play what is ready.
class SoundSample {
public:
    static constexpr int rate = 48000;

    // `frames` includes the tail that rings on. A looping sound begins anew after `loop` frames, while its tail is
    // still heard; with 0, the sound plays once.
    SoundSample(int frames, int loop);
    // A stream: a tune without end, which is made while it is heard. Its ring buffer holds a few seconds, overwritten
    // as soon as the tune's only voice has played them.
    struct Stream {
        int from, length;  // the frame of the tune at which the stream begins, and the tune's length
    };
    explicit SoundSample(Stream stream);

    const int frames, loop;
    const Stream stream{0, 0};
    std::atomic<int64_t> ready = 0;
    mutable std::atomic<int64_t> heard = 0;  // the frames of a stream that its voice has already played

    bool isStream() const { return stream.length > 0; }
    int64_t writable() const { return isStream() ? heard + frames - before - after : frames; }
    void write(int64_t frame, float left, float right);
    const int16_t* at(int frame) const { return &_data[size_t(frame + before) * 2]; }
    static constexpr float unit = 1 / 16384.f;  // the step between stored numbers, which reach from -2 to 2

private:
    static constexpr int before = 1, after = 2;  // neighbouring frames that are read for a value between two frames
    SoundSample(int frames, int loop, Stream stream);
    std::unique_ptr<int16_t[]> _data;
};

// Adds up to 64 samples into one stereo stream that never clips. The game's thread starts and steers voices, the
// device's thread calls `mix`; neither ever waits for the other, and mixing allocates nothing.
class SoundMixer {
public:
    static constexpr int voiceCount = 64;
    static constexpr int block = 256;  // frames; the volume glides over a block, so that nothing clicks

    struct Levels {
        float left = 1, right = 1;
        float speed = 1;
        bool paused = false;
    };

    // Call these on the game's thread. A sample must live until `ended` says that its voice is free again.
    int start(const SoundSample& sample, const Levels& levels);  // returns the voice, or -1 when all are taken
    void set(int voice, const Levels& levels);
    void stop(int voice, float fadeSeconds);
    void seek(int voice, double seconds);
    double position(int voice) const;  // in seconds
    bool ended(int voice);             // returns true once after the end; the voice can then be used again
    void suspend(bool suspended) { _suspended = suspended; }

    // Call these on the device's thread, or wherever time is advanced by hand.
    void mix(float* stereo, int frames);
    void skip(int frames);  // lets time pass without making any sound

private:
    struct Voice {
        enum State { Free, Playing, Ended };
        std::atomic<State> state = Free;
        std::atomic<float> left, right, speed;
        std::atomic<bool> paused;
        std::atomic<float> fade;   // seconds in which the voice fades out; below 0: it plays on
        std::atomic<double> jump;  // the frame to jump to; below 0: none
        std::atomic<double> position;

        // While the voice plays, only the mixing thread uses these.
        const SoundSample* sample;
        double frame;
        int laps;       // how often the loop has begun anew
        float now[2];   // the volumes that are heard now, on their way to `left` and `right`
        float remains;  // the share of the volume that is left while the voice fades out
        bool rests;
    };

    void mixBlock();
    static void play(Voice& voice, int frames, float* stereo);  // `stereo` is null when nobody listens
    static void advance(Voice& voice, int frames, const float* target, float* stereo);

    Voice _voices[voiceCount];
    std::atomic<bool> _suspended = false;

    // The limiter looks one block ahead: it knows the next block before it sets the volume of the present one.
    float _blocks[2][block * 2] = {};
    int _coming = 0;
    float _gain = 1, _neededGain = 1;
    float _heard[block * 2] = {};
    int _taken = block;
};
