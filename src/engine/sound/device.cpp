#include "engine/sound/device.h"

#include <SDL.h>

#include "engine/base/log.h"
#include "engine/sound/mixer.h"

void SoundDevice::open() {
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
        SDL_PauseAudioDevice(_device, 0);
    } else {
        logInfo("No sound device: {}", SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
}

void SoundDevice::close() {
    if (!works()) return;
    SDL_CloseAudioDevice(_device);
    _device = 0;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}
