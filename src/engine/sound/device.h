#pragma once

class SoundMixer;

// The machine's sound output, which asks a mixer for sound on a thread of its own. Close it while nothing is heard:
// that thread then no longer wakes the processor a hundred times a second.
class SoundDevice {
public:
    explicit SoundDevice(SoundMixer& mixer) : _mixer(mixer) { open(); }
    ~SoundDevice() { close(); }
    SoundDevice(const SoundDevice&) = delete;

    void open();
    void close();
    bool works() const { return _device != 0; }  // whether a sound output is open; the log says if the machine has none
    bool isLost() const;  // whether the output has gone, as when the sound server has ended, or none is open

private:
    SoundMixer& _mixer;
    unsigned _device = 0;
    bool _isListed = false;  // whether SDL listed any output when this one was opened; it need not
    bool _hasWarned = false;
};
