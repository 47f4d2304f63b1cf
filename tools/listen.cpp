#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <filesystem>

#include "engine/base/game.h"
#include "engine/data/content.h"
#include "engine/sound/library.h"
#include "engine/sound/loudness_meter.h"
#include "engine/sound/wave_file.h"

// build/listen FOLDER [TEXT]: renders the sounds in content/sounds to WAV files in FOLDER, and prints each one's
// duration, peak, loudness and rendering time. TEXT selects the sounds whose event path, such as
// "event:/Interface/Tap", contains it. Loops play one and a half times.
int main(int count, char** arguments) {
    if (count < 2) return std::puts("listen FOLDER [TEXT]"), 1;
    const std::string folder = arguments[1], text = count > 2 ? arguments[2] : "";
    std::filesystem::create_directories(folder);
    Game game;
    SoundLibrary sounds(nullptr);
    for (const std::string& address : ContentFiles::addresses("sounds/")) {
        Json json;
        if (ContentFiles::readJson(address, json)) sounds.add(address, json);
    }
    for (const LoadedSoundEvent* event : sounds.loadedEvents()) {
        const std::string path = event->id.path();
        if (path.find(text) == path.npos) continue;
        for (size_t i = 0; i < event->settings->sounds.size(); ++i) {
            const auto before = std::chrono::steady_clock::now();
            ScoreSynth synth = sounds.makeSynth(*event, int(i));
            while (!synth.ended()) synth.render();
            const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - before;

            const SoundSample& sample = *synth.sample();
            SoundMixer mixer;
            mixer.start(sample, {.left = event->settings->volume, .right = event->settings->volume});
            std::vector<float> stereo(size_t(sample.loop ? sample.loop * 3 / 2 : sample.frames) * 2);
            mixer.mix(stereo.data(), int(stereo.size() / 2));
            float peak = 1e-9f;
            for (float value : stereo) peak = std::max(peak, std::fabs(value));
            std::string name = path.substr(path.find('/') + 1) + format("-{}", i + 1);
            std::replace(name.begin(), name.end(), '/', '-');
            writeWaveFile(folder + "/" + name + ".wav", stereo, SoundSample::rate);
            const LoudnessMeter loudness(stereo);
            std::printf("%-40s %7.2f s %6.1f dB %6.1f LUFS %7.1f ms\n", name.c_str(),
                        double(sample.frames) / SoundSample::rate, 20 * std::log10(peak),
                        event->settings->bus == "bus:/Music" ? loudness.integrated() : loudness.maxMomentary(),
                        taken.count());
        }
    }
}
