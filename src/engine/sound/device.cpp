#include "engine/sound/device.h"

#include <SDL.h>
#include <dlfcn.h>

#include <utility>

#include "engine/base/log.h"
#include "engine/sound/mixer.h"

static void ignoreAlsa(const char* /*file*/, int /*line*/, const char* /*function*/, int /*error*/,
                       const char* /*form*/, ...) {}

// Keeps ALSA from printing its own error messages when there is no sound device.
static void quietenAlsa() {
    void* library = dlopen("libasound.so.2", RTLD_LAZY);
    void* found = library ? dlsym(library, "snd_lib_error_set_handler") : nullptr;
    if (!found) return;
    reinterpret_cast<int (*)(decltype(&ignoreAlsa))>(found)(ignoreAlsa);
}

void SoundDevice::open() {
    quietenAlsa();
    // Prefer PulseAudio. The installed SDL 2 may be a compatibility layer on top of SDL 3, whose PipeWire driver never
    // reports a lost device. The real SDL 2 ignores this hint.
    SDL_SetHint("SDL_AUDIO_DRIVER", "pulseaudio,pipewire,alsa");
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        SDL_AudioSpec wanted{};
        wanted.freq = SoundSample::rate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = 512;
        wanted.userdata = &_mixer;
        wanted.callback = [](void* mixer, Uint8* bytes, int size) {
            static_cast<SoundMixer*>(mixer)->mix(reinterpret_cast<float*>(bytes), size / int(2 * sizeof(float)));
        };
        _device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    }
    if (works()) {
        _isListed = SDL_GetNumAudioDevices(0) > 0;
        SDL_PauseAudioDevice(_device, 0);
    } else {
        if (!std::exchange(_hasWarned, true))
            logWarning("The game is silent, as there is no sound device: {}", SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
}

void SoundDevice::close() {
    if (!works()) return;
    SDL_CloseAudioDevice(_device);
    _device = 0;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

// If SDL 2 is a compatibility layer on top of SDL 3, a lost output still seems to be playing, but SDL no longer lists
// any outputs.
bool SoundDevice::isLost() const {
    return SDL_GetAudioDeviceStatus(_device) == SDL_AUDIO_STOPPED || (_isListed && SDL_GetNumAudioDevices(0) == 0);
}
