#pragma once
#include <gtest/gtest.h>

#include "engine/storage/content_downloader.h"
#include "engine/storage/fake_http.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "outside/DeviceClock.h"
#include "presentation/assets/AddressableGroupDownloader.h"
#include "presentation/audio/AudioService.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

inline const std::string hum =
    R"({"bus": "bus:/Music", "sounds": [{"bar": 1, "loop": true, "notes": {"pipe": "c4"}}]})";
inline const std::string bell = R"({"bus": "bus:/SFX", "sounds": [{"bar": 1, "notes": {"pipe": "c5"}}]})";
inline const std::string config = R"({"type": "AudioConfig",
    "musicEvents": [{"scene": "Default", "musicEvent": "event:/Hum", "ambienceEvent": "event:/Wind"}],
    "audioEvents": [{"TypeName": "UI.Bell", "SoundEvent": "event:/Bell"}]})";

// A game that records its sound output instead of playing it.
struct AudioTest : testing::Test {
    Game game;
    LogRecorder log;
    ContentFolder content;
    TemporaryFolder kept;
    FakeHttp fake;
    HttpClient http{fake};
    ContentDownloader files{http, kept.path()};
    Preferences preferences{kept.path() + "/preferences.json"};
    DeviceClock clock{1000};
    SoundSystem sound{SoundOutput::Tape};
    Scope scope{"Root"};
    int ready = 0;

    explicit AudioTest(const std::string& buses = R"(["bus:/Music", "bus:/SFX"])", const std::string& settings = config,
                       const std::string& moreEvents = "")
        : content{
              {"groups.json", R"({"Banks": ["sounds/"], "Nothing": []})"},
              {"settings/presentation/AudioConfig.json", settings},
              {"sounds/instruments.json",
               R"({"buses": )" + buses +
                   R"(, "parameters": {"Mood": 0}, "instruments": {"pipe": {"oscillators": [{}], "sustain": 1, "volume": 0.1}}})"},
              {"sounds/events.json", R"({"events": {"event:/Hum": )" + hum + R"(, "event:/Wind": )" + hum +
                                         R"(, "event:/Fan": )" + hum + R"(, "event:/Bell": )" + bell + moreEvents +
                                         "}}"}} {
        scope.existing(files);
        scope.existing(preferences);
        scope.existing(clock);
        scope.existing(sound);
        scope.service<AddressableGroupDownloader>();
        scope.service<AudioService>();
        channel<AudioSystemReadyEvent>->add({Life::always(), [this](const AudioSystemReadyEvent&) { ++ready; }});
    }
    AudioService& audio() { return scope.get<AudioService>(); }
    void start(const char* label = "Banks", double seconds = 2) {
        run(audio().ManualStart("Banks", label, false));
        game.run(seconds);
    }
    // Runs the game for 0.2 s, and returns the peak volume of the last 0.1 s.
    float loudness() {
        game.run(0.2);
        float most = 0;
        const std::vector<float>& tape = sound.tape();
        for (size_t i = tape.size() - 9600; i < tape.size(); ++i) most = std::max(most, std::abs(tape[i]));
        return most;
    }
};
