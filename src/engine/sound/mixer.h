#pragma once
#include <atomic>
#include <cstdint>
#include <memory>

// A stereo sound in memory. One thread writes it from start to end, while others may already play the finished part.
class SoundSample {
public:
    static constexpr int rate = 48000;

    // `frames` is the length including the tail. A looping sound restarts after `loop` frames, while its tail is still
    // ringing out. If `loop` is 0, the sound plays once.
    SoundSample(int frames, int loop);
    // A stream is an endless tune that is synthesised during playback. Its ring buffer holds a few seconds, which are
    // overwritten once the tune's only voice has played them.
    struct Stream {
        int from, length;  // the frame of the tune at which the stream starts, and the tune's length in frames
    };
    explicit SoundSample(Stream stream);

    const int frames, loop;
    const Stream stream{0, 0};
    std::atomic<int64_t> ready = 0;
    mutable std::atomic<int64_t> heard = 0;  // how many frames of a stream its voice has played

    bool isStream() const { return stream.length > 0; }
    int64_t writable() const { return isStream() ? heard + frames - before - after : frames; }
    void write(int64_t frame, float left, float right);
    const int16_t* at(int frame) const { return &_data[size_t(frame + before) * 2]; }
    static constexpr float unit = 1 / 16384.f;  // quantisation step; stored samples range from -2 to 2

private:
    static constexpr int before = 1, after = 2;  // padding frames at the start and the end, for interpolation
    SoundSample(int frames, int loop, Stream stream);
    std::unique_ptr<int16_t[]> _data;
};

// Mixes up to 64 voices into one stereo stream, with a limiter against clipping. The game thread controls the voices,
// and the device thread calls `mix`. Neither blocks the other, and mixing allocates no memory.
class SoundMixer {
public:
    static constexpr int voiceCount = 64;
    static constexpr int block = 256;  // frames; volume changes are ramped over one block to avoid clicks

    struct Levels {
        float left = 1, right = 1;
        float speed = 1;
        bool paused = false;
    };

    // Call these functions on the game thread. A sample must stay alive until `ended` returns true for its voice.

    int start(const SoundSample& sample, const Levels& levels);  // returns the voice, or -1 if all are in use
    void set(int voice, const Levels& levels);
    void stop(int voice, float fadeSeconds);
    void seek(int voice, double seconds);
    double position(int voice) const;  // in seconds
    bool ended(int voice);             // if the voice has ended, frees it for reuse and returns true
    void suspend(bool suspended) { _suspended = suspended; }

    // Call these functions on the device thread, or on the game thread while no device is open.

    void mix(float* stereo, int frames);
    void skip(int frames);  // advances the voices without producing any sound

private:
    struct Voice {
        enum State { Free, Playing, Ended };
        std::atomic<State> state = Free;
        std::atomic<float> left, right, speed;
        std::atomic<bool> paused;
        std::atomic<float> fade;   // fade-out time in seconds; negative: no fade-out
        std::atomic<double> jump;  // the frame to seek to; negative: none
        std::atomic<double> position;

        // While the voice is playing, only the mixing thread uses the members below.
        const SoundSample* sample;
        double frame;
        int laps;       // how many times the sound has looped since its start or the most recent seek
        float now[2];   // the current volumes, which are ramped towards `left` and `right`
        float remains;  // volume factor during a fade-out, starting at 1
        bool rests;
    };

    void mixBlock();
    static void play(Voice& voice, int frames, float* stereo);  // if `stereo` is null, the voice only advances
    static void advance(Voice& voice, int frames, const float* target, float* stereo);

    Voice _voices[voiceCount];
    std::atomic<bool> _suspended = false;

    // The limiter looks one block ahead: it knows the next block before it sets the gain for the current one.
    float _blocks[2][block * 2] = {};
    int _coming = 0;
    float _gain = 1, _neededGain = 1;
    float _heard[block * 2] = {};
    int _taken = block;
};
