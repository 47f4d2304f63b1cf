#pragma once

class SoundMixer;

// The computer's sound output. Its thread requests sound from a mixer about a hundred times a second. To save power,
// SoundSystem::suspend closes the device.
class SoundDevice {
public:
    explicit SoundDevice(SoundMixer& mixer) : _mixer(mixer) { open(); }
    ~SoundDevice() { close(); }
    SoundDevice(const SoundDevice&) = delete;

    void open();
    void close();
    bool works() const { return _device != 0; }  // whether a sound output is open
    bool isLost() const;  // true if no output is open or the open one was lost, e.g. because the sound server stopped

private:
    SoundMixer& _mixer;
    unsigned _device = 0;
    // Whether SDL listed any outputs when the device was opened. It can open even if none are listed.
    bool _isListed = false;
    bool _hasWarned = false;
};
