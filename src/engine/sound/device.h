#pragma once

class SoundMixer;

// The machine's sound output, which asks a mixer for sound on a thread of its own.
class SoundDevice {
public:
    explicit SoundDevice(SoundMixer& mixer);
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;

    bool works() const { return _device != 0; }  // false, with a line in the log, where there is none

private:
    unsigned _device = 0;
};
