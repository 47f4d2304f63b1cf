#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <filesystem>

#include "engine/content.h"
#include "engine/game.h"
#include "engine/sound/sound.h"

// build/listen FOLDER [TEXT]: plays each sound of content/sounds whose path contains TEXT into a WAV file in FOLDER
// and tells how long it is, how high it peaks and how long it took to work out. Loops run one and a half times.
int main(int count, char** arguments) {
    if (count < 2) return std::puts("listen FOLDER [TEXT]"), 1;
    const std::string folder = arguments[1], text = count > 2 ? arguments[2] : "";
    Game game;
    const auto load = [&](SoundSystem& sound) {
        for (const std::string& path : ContentFiles::all(".json"))
            if (const size_t place = path.rfind("/sounds/"); place != path.npos)
                sound.loadBank(path.substr(place + 1, path.size() - place - 6));
        while (sound.isLoadingBanks())
            game.frame(0);
    };
    SoundSystem all(SoundOutput::Silence);
    load(all);
    std::filesystem::create_directories(folder);
    for (const SoundEvent& event : all.events()) {
        const std::string path = event.id.path();
        if (path.find(text) == path.npos) continue;
        SoundSystem sound(SoundOutput::Tape);
        load(sound);
        const auto before = std::chrono::steady_clock::now();
        sound.play(event.id);
        game.frame(event.seconds * (event.loops ? 1.5 : 1) + 0.1);
        const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - before;

        float peak = 1e-9f;
        for (float value : sound.tape())
            peak = std::max(peak, std::fabs(value));
        std::string name = path.substr(path.find('/') + 1);
        std::replace(name.begin(), name.end(), '/', '-');
        sound.saveTape(folder + "/" + name + ".wav");
        std::printf("%-44s %7.2f s %6.1f dB %7.1f ms\n", path.c_str(), event.seconds, 20 * std::log10(peak),
                    taken.count());
    }
}
