#include "engine/sound/sound.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <utility>

#include "engine/base/game.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"
#include "engine/storage/files.h"
#include "support/log_recorder.h"

// Uses steady tones, so that the peak level of the output shows the product of all volumes.
static constexpr const char* bank = R"({
    "buses": ["bus:/Music", "bus:/SFX", "bus:/SFX/Crowd"],
    "parameters": {"Mood": 0, "Season": ["Summer", "Winter"]},
    "instruments": {
        "tone": {"attack": 0.001, "sustain": 1, "volume": 0.5},
        "half": {"attack": 0.001, "sustain": 1, "volume": 0.25},
        "long": {"sustain": 1, "release": 5}
    },
    "events": {
        "event:/Tone": {"bus": "bus:/SFX", "sounds": [{"bar": 1, "notes": {"tone": "c4"}}]},
        "event:/Crowd": {"bus": "bus:/SFX/Crowd", "sounds": [{"bar": 1, "notes": {"tone": "c4"}}]},
        "event:/Few": {"bus": "bus:/SFX", "most": 2, "sounds": [{"bar": 1, "notes": {"tone": "c4"}}]},
        "event:/Rare": {"bus": "bus:/SFX", "cooldown": 0.5, "sounds": [{"bar": 0.1, "notes": {"tone": "c4"}}]},
        "event:/Rising": {"pitches": [0, 12, 24], "series": 0.5, "sounds": [{"bar": 1, "notes": {"tone": "c4"}}]},
        "event:/Varied": {"pitches": [0, 12, 24], "sounds": [{"bar": 1, "notes": {"tone": "c4"}}]},
        "event:/Far": {"near": 2, "far": 10, "most": 1, "cooldown": 0.05, "sounds": [{"bar": 1, "notes": {"tone": "c4"}}]},
        "event:/Loop": {"bus": "bus:/Music", "fade": 0.4, "follow": {"Mood": {"volume": [[0, 1], [1, 0.5]]}}, "sounds": [
            {"when": {"Season": "Summer"}, "loop": true, "bar": 1, "notes": {"tone": "c4"}},
            {"when": {"Season": "Winter"}, "loop": true, "bar": 1, "notes": {"half": "c4"}}]},
        "event:/Song": {"sounds": [{"bar": 1, "loop": true, "order": "verse *chorus",
            "patterns": {"verse": {"half": "c4"}, "chorus": {"tone": "c4"}}}]},
        "event:/Fanfare": {"bus": "bus:/SFX", "volume": 0, "ducks": {"bus:/Music": 0.4}, "sounds": [
            {"bar": 1, "notes": {"long": "c4"}}]},
        "event:/Radio": {"fade": 0.4, "sounds": [
            {"loop": true, "bar": 7, "notes": {"tone": "c4"}}, {"loop": true, "bar": 7, "notes": {"half": "c4"}}]},
        "event:/Three": {"sounds": [
            {"loop": true, "bar": 1, "notes": {"tone": "c4"}}, {"loop": true, "bar": 1, "notes": {"half": "c4"}},
            {"loop": true, "bar": 1, "volume": 0.5, "notes": {"half": "c4"}}]},
        "event:/Anthem": {"fade": 0.4, "sounds": [{"loop": true, "bar": 7, "notes": {"tone": "c4"}}]},
        "event:/Choice": {"sounds": [
            {"when": {"Size": 0}, "bar": 1, "notes": {"tone": "c4"}},
            {"when": {"Size": [1, 3]}, "bar": 1, "notes": {"half": "c4"}}]}
    }
})";

class Sound : public testing::Test {
protected:
    Sound() {
        sound.loadBank("tones", bank);
        EXPECT_TRUE(sound.isLoadingBanks());
        game.frame(0);
        EXPECT_TRUE(sound.hasBank("tones"));
    }
    // Advances the game, and returns the peak level at the end of that time.
    float heard(double seconds = 0.1) {
        game.frame(seconds);
        float highest = 0;
        for (size_t i = sound.tape().size() - 1000; i < sound.tape().size(); i += 2)
            highest = std::max(highest, std::fabs(sound.tape()[i]));
        return highest;
    }
    SoundInstance started(SoundId event) {
        SoundInstance instance = sound.create(event);
        EXPECT_EQ(instance.start(), SoundResult::Ok);
        return instance;
    }

    Game game;
    SoundSystem sound{SoundOutput::Tape};
};

TEST_F(Sound, VolumesMultiplyAlongTheBuses) {
    SoundInstance tone = started("event:/Crowd");
    EXPECT_NEAR(heard(), 0.5, 0.01);
    tone.setVolume(0.8f);
    sound.bus("bus:/SFX").setVolume(0.5f);
    EXPECT_NEAR(heard(), 0.2, 0.01);
    sound.bus("bus:/SFX/Crowd").setVolume(0.5f);
    sound.bus("bus:/Music").setVolume(0);
    EXPECT_NEAR(heard(), 0.1, 0.01);
    sound.bus("bus:/").setMuted(true);
    EXPECT_EQ(heard(), 0);
    sound.bus("bus:/").setMuted(false);
    EXPECT_NEAR(heard(), 0.1, 0.01);

    const double before = tone.timeline();
    sound.bus("bus:/SFX").setPaused(true);
    heard(5);
    EXPECT_NEAR(tone.timeline(), before, 0.02);
    sound.bus("bus:/SFX").setPaused(false);
    EXPECT_NEAR(heard(), 0.1, 0.01);
    sound.bus("bus:/SFX").stopAll(SoundStop::AtOnce);
    EXPECT_EQ(tone.state(), SoundState::Stopped);
    EXPECT_EQ(heard(), 0);
}

TEST_F(Sound, ParametersChooseAndFollow) {
    SoundInstance loop = started("event:/Loop");
    EXPECT_NEAR(heard(), 0.5, 0.01);
    EXPECT_EQ(sound.setParameter("Mood", 0.5f), SoundResult::Ok);
    EXPECT_NEAR(heard(3), 0.375, 0.01);
    EXPECT_EQ(sound.setParameter("Season", "Winter"), SoundResult::Ok);
    EXPECT_NEAR(heard(1), 0.1875, 0.01);

    SoundInstance choice = sound.create("event:/Choice");
    loop.stop(SoundStop::AtOnce);
    EXPECT_EQ(choice.setParameter("Size", 2), SoundResult::Ok);
    choice.start();
    EXPECT_NEAR(heard(), 0.25, 0.01);
    EXPECT_EQ(choice.setParameter("Size", 7), SoundResult::Ok);
    choice.start();
    EXPECT_EQ(heard(), 0);
    EXPECT_EQ(choice.state(), SoundState::Stopped);
}

TEST_F(Sound, ALoopBeginsAtAnEntrance) {
    SoundInstance song = started("event:/Song");
    EXPECT_NEAR(heard(), 0.5, 0.01);
    heard(1);
    EXPECT_NEAR(heard(), 0.25, 0.01);
    song.stop(SoundStop::AtOnce);
    song.setTimeline(0);
    song.start();
    EXPECT_NEAR(heard(), 0.25, 0.01) << "unless its beginning is asked for";
}

TEST_F(Sound, AFanfareDucksTheMusic) {
    started("event:/Loop");
    sound.bus("bus:/Music").setVolume(0.5f);
    EXPECT_NEAR(heard(), 0.25, 0.01);
    sound.play("event:/Fanfare");
    heard(0.05);
    EXPECT_NEAR(heard(), 0.1, 0.01);
    sound.bus("bus:/Music").setVolume(1);  // the player's own volume setting still applies
    EXPECT_NEAR(heard(), 0.2, 0.01);
    heard(0.7);
    for (int i = 0; i < 10; ++i) heard();
    EXPECT_NEAR(heard(), 0.5, 0.01) << "it is back while the fanfare still rings out";

    sound.bus("bus:/SFX").setMuted(true);
    sound.play("event:/Fanfare");
    heard();
    EXPECT_NEAR(heard(), 0.5, 0.01) << "nobody hears why";
}

TEST_F(Sound, TunesThatFitTakeTurns) {
    SoundInstance radio = started("event:/Radio");
    float before = heard();
    for (int round = 0; round < 3; ++round) {
        for (int i = 0; i < 60; ++i) heard();
        EXPECT_NEAR(heard(), before, 0.01) << "each is played to its end";
        for (int i = 0; i < 12; ++i) heard();
        EXPECT_NEAR(heard(), 0.75 - before, 0.01) << round;
        before = 0.75f - before;
    }
    radio.stop(SoundStop::AtOnce);
    started("event:/Anthem");
    for (int i = 0; i < 150; ++i) EXPECT_NEAR(heard(), 0.5, 0.01) << "the only one goes on";
}

TEST_F(Sound, ChanceHidesNoTune) {
    for (int round = 0; round < 8; ++round) {
        float sum = 0;
        for (int i = 0; i < 3; ++i) {
            SoundInstance tune = started("event:/Three");
            sum += heard();
            tune.stop(SoundStop::AtOnce);
            heard();
        }
        EXPECT_NEAR(sum, 0.875, 0.02) << "each is heard once in three times";
    }
}

TEST_F(Sound, AFadeEndsAndFreesTheInstance) {
    SoundInstance loop = started("event:/Loop");
    heard(2.5);
    loop.stop(SoundStop::WithFade);
    loop.release();
    EXPECT_NEAR(heard(0.2), 0.25, 0.02);
    EXPECT_EQ(loop.state(), SoundState::Stopping);
    EXPECT_EQ(heard(0.3), 0);
    game.frame(0);
    EXPECT_FALSE(loop);
    EXPECT_EQ(loop.start(), SoundResult::InstanceEnded);
    EXPECT_FALSE(sound.create("event:/Tone") == loop);  // the new instance may reuse the slot of the old one
}

TEST_F(Sound, MostAndCooldownHoldBack) {
    SoundInstance few[] = {started("event:/Few"), started("event:/Few"), started("event:/Few")};
    EXPECT_EQ(few[0].state(), SoundState::Stopped);
    EXPECT_EQ(few[2].state(), SoundState::Playing);
    heard(2);

    EXPECT_EQ(sound.play("event:/Rare"), SoundResult::Ok);
    EXPECT_GT(heard(0.05), 0.4);
    heard(0.2);
    EXPECT_EQ(sound.play("event:/Rare"), SoundResult::Ok);
    EXPECT_EQ(heard(0.05), 0);
    heard(0.3);
    EXPECT_EQ(sound.play("event:/Rare"), SoundResult::Ok);
    EXPECT_GT(heard(0.05), 0.4);

    heard(0.6);
    SoundInstance rare = started("event:/Rare");
    EXPECT_GT(heard(0.05), 0.4);
    rare.start();
    EXPECT_GT(heard(0.03), 0.4) << "a restart that is held back does not cut it off";
}

TEST_F(Sound, PitchesRiseInASeriesOrVary) {
    // Plays an event, and returns how many octaves above middle C it sounds.
    const auto octave = [&](const char* event) {
        sound.bus("bus:/").stopAll(SoundStop::AtOnce);
        heard(0.05);
        sound.play(event);
        const size_t from = sound.tape().size() + 2000;
        game.frame(0.1);
        int crossings = 0;
        for (size_t i = from; i < from + 2 * 3500; i += 2) crossings += sound.tape()[i] < 0 && sound.tape()[i + 2] >= 0;
        return int(std::lround(std::log2(crossings / (3500.0 / 48000) / 261.6)));
    };
    for (int expected : {0, 1, 2, 0}) EXPECT_EQ(octave("event:/Rising"), expected);
    EXPECT_EQ(octave("event:/Rising"), 1);
    heard(0.6);
    EXPECT_EQ(octave("event:/Rising"), 0) << "a new series";
    int last = -1, counts[3] = {};
    for (int i = 0; i < 40; ++i) {
        const int now = octave("event:/Varied"), before = std::exchange(last, now);
        EXPECT_NE(now, before);
        ++counts[now];
    }
    for (int count : counts) EXPECT_GT(count, 5);
}

TEST_F(Sound, DistanceAndSide) {
    Scope scope("Test");
    SceneObject& cart = *new SceneObject(scope, "Cart");
    cart.setPosition({0, 0, 2});
    SoundInstance far = sound.create("event:/Far");
    far.attach(cart);
    far.start();
    EXPECT_NEAR(heard(), 0.5, 0.01);
    cart.setPosition({6, 0, 0});
    game.frame(0);
    EXPECT_NEAR(heard(), 0.5 * 0.25 * 0.4, 0.01);  // the left channel is quieter, because the cart is to the right
    EXPECT_NEAR(std::fabs(*std::max_element(sound.tape().end() - 1000, sound.tape().end())), 0.5 * 0.25, 0.01);
    sound.setListener({6, 0, 0});
    EXPECT_NEAR(heard(), 0.5, 0.01);
    cart.destroy();
    EXPECT_NEAR(heard(), 0.5, 0.01);
    sound.play("event:/Far", {17, 0, 0});
    EXPECT_NEAR(heard(), 0.5, 0.01) << "nobody gives way to what is out of earshot";
    far.stop(SoundStop::AtOnce);
    sound.play("event:/Far", {17, 0, 0});
    EXPECT_EQ(heard(), 0);
}

TEST_F(Sound, UnknownNamesAreResults) {
    LogRecorder log;
    EXPECT_EQ(sound.play("event:/Tune"), SoundResult::NoSuchEvent);
    EXPECT_TRUE(log.has("event:/Tune"));
    EXPECT_EQ(sound.play(SoundId()), SoundResult::Ok);
    EXPECT_EQ(sound.create("event:/Tune").start(), SoundResult::InstanceEnded);
    EXPECT_EQ(sound.bus("bus:/Musik").setVolume(1), SoundResult::NoSuchBus);
    EXPECT_EQ(sound.setParameter("Moood", 1), SoundResult::NoSuchParameter);
    EXPECT_EQ(sound.setParameter("Season", "Spring"), SoundResult::NoSuchLabel);
    EXPECT_EQ(sound.create("event:/Tone").setParameter("Mood", 1), SoundResult::NoSuchParameter);
    EXPECT_EQ(sound.unloadBank("tunes"), SoundResult::NoSuchBank);
}

struct Knob {
    SoundId click;
    FIELDS(click)
};

TEST_F(Sound, FilesNameEventsByTheirPaths) {
    Knob knob;
    EXPECT_TRUE(fromJson(knob, R"({"click": "event:/Tone"})", {"Knob.json"}));
    EXPECT_EQ(knob.click, SoundId("event:/Tone"));
    EXPECT_TRUE(sound.event(knob.click));
    EXPECT_EQ(toJson(knob).write(), R"({"click":"event:/Tone"})");
}

TEST_F(Sound, AnUnloadedBankFallsSilent) {
    SoundInstance tone = started("event:/Tone");
    heard();
    EXPECT_EQ(sound.unloadBank("tones"), SoundResult::Ok);
    EXPECT_FALSE(tone);
    EXPECT_EQ(heard(), 0);
    EXPECT_FALSE(sound.event("event:/Tone"));
}

TEST_F(Sound, MistakesInABankAreNamed) {
    const struct {
        const char *text, *message;
    } cases[] = {
        {"{\"buses\": [}", "bad.json: line 1"},
        {"[]", "bad.json:1: "},
        {"{\"instruments\": {\"bell\": {\n\"atack\": 1}}}",
         "bad.json:2: instruments.bell: SoundInstrument has no field 'atack'; did you mean 'attack'?"},
        {"{\"instruments\": {\"bell\": {\n\"unison\": 999}}}", "bad.json:2: bell: 'unison' must lie between 1 and 8"},
        {"{\"instruments\": {\"bell\": {\n\"bend\": [[1, 2], [0, 3]]}}}", "bad.json:2: instruments.bell.bend: "},
        {"{\"instruments\": {\"bell\": {\"oscillators\": [{},\n{\"shape\": \"sinus\"}]}}}",
         "bad.json:2: instruments.bell.oscillators[1].shape: SoundShape has no value 'sinus'"},
        {"{\"events\": {\"event:/X\": {\"sounds\": [{\"notes\": {\n\"bell\": \"c4 h4\"}}]}}}",
         "bad.json:2: events.event:/X.sounds[0].notes: bell: 'h4' is no note"},
        {"{\"events\": {\"event:/X\": {\"sounds\": [{\"patterns\": {\"verse\": {\"bell\": \"c4\"}},\n\"order\": "
         "\"vers\"}]}}}",
         "bad.json:2: event:/X: there is no pattern 'vers'; did you mean 'verse'?"},
        {"{\"events\": {\"event:/X\": {\"sounds\": [{\n\"reverbTone\": -9, \"notes\": {\"bell\": \"c4\"}}]}}}",
         "bad.json:2: event:/X: 'reverbTone' must lie between 20 and 20000"},
        {"{\"events\": {\n\"event:/X\": {}}}", "bad.json:2: event:/X: this event has no sounds"},
    };
    for (const auto& each : cases) {
        LogRecorder log;
        sound.loadBank("bad.json", each.text);
        game.frame(0);
        EXPECT_TRUE(log.has(each.message)) << each.text << "\n" << log.text();
        if (sound.event("event:/X")) sound.play("event:/X");
        game.frame(0.1);
        sound.unloadBank("bad.json");
    }
    LogRecorder log;
    sound.loadBank("bad.json",
                   R"({"events": {"event:/X": {"bus": "bus:/Sfx", "sounds": [{"notes": {"gong": "c4"}}]}}})");
    game.frame(0);
    sound.play("event:/X");
    EXPECT_GT(heard(0.05), 0.1);  // a plain tone replaces the missing instrument
    EXPECT_TRUE(log.has("event:/X: there is no instrument 'gong'")) << log.text();
    EXPECT_TRUE(log.has("event:/X: there is no 'bus:/Sfx'")) << log.text();
}

TEST(SoundOutput, WithoutADeviceTimePassesAllTheSame) {
    setenv("SDL_AUDIODRIVER", "none there", 1);
    Game game;
    SoundSystem sound(SoundOutput::Device);
    unsetenv("SDL_AUDIODRIVER");
    sound.loadBank("tones", bank);
    game.run(0.1);
    SoundInstance tone = sound.create("event:/Tone"), loop = sound.create("event:/Loop");
    tone.start();
    loop.start();
    game.run(0.5);
    EXPECT_NEAR(tone.timeline(), 0.5, 0.05);
    game.run(2);
    EXPECT_EQ(tone.state(), SoundState::Stopped);
    EXPECT_EQ(loop.state(), SoundState::Playing);
    EXPECT_TRUE(sound.tape().empty());
}

// With SDL's dummy device, the mixer runs on a separate thread, as with a real device.
TEST(SoundOutput, ADeviceTakesSoundFromItsOwnThread) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Game game;
    SoundSystem sound;
    unsetenv("SDL_AUDIODRIVER");
    sound.loadBank("tones", bank);
    game.frame(0);
    SoundInstance loop = sound.create("event:/Loop");
    loop.start();
    for (int i = 0; i < 300 && loop.timeline() < 0.1; ++i) {
        sound.play("event:/Rare");
        game.frame(0.01);
        usleep(10'000);
    }
    EXPECT_GE(loop.timeline(), 0.1);
}

// SDL's disk driver writes the sound to a file or pipe. The device is lost when writing fails, for example when nobody
// reads the pipe any more.
TEST(SoundOutput, ComesBackWithALostDevice) {
    const TemporaryFolder folder;
    const std::string pipe = folder.path() + "/pipe", server = folder.path() + "/server", output = server + "/output";
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    const int reader = open(pipe.c_str(), O_RDONLY | O_NONBLOCK);
    const auto onBrokenPipe = signal(SIGPIPE, SIG_IGN);
    // mute the message that the disk driver logs when its device is opened
    SDL_LogSetPriority(SDL_LOG_CATEGORY_AUDIO, SDL_NUM_LOG_PRIORITIES);
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", pipe.c_str(), 1);
    LogRecorder log;
    Game game;
    SoundSystem sound;
    close(reader);
    setenv("SDL_DISKAUDIOFILE", output.c_str(), 1);
    sound.loadBank("tones", bank);
    const auto playUntil = [&](auto isDone) {
        for (int i = 0; i < 300 && !isDone(); ++i, usleep(10'000)) game.frame(0.1);
        EXPECT_TRUE(isDone());
    };
    playUntil([&] { return log.has("there is no sound device"); });
    SoundInstance tone = sound.create("event:/Tone");
    tone.start();
    game.run(59);  // during this time, another attempt to open a device fails
    EXPECT_EQ(tone.state(), SoundState::Stopped) << "time passes all the same";
    EXPECT_EQ(std::ranges::count(log.text(), '\n'), 1) << log.text();
    std::filesystem::create_directory(server);
    playUntil([&] { return fileExists(output) && std::filesystem::file_size(output) > 0; });
    unsetenv("SDL_DISKAUDIOFILE");
    unsetenv("SDL_AUDIODRIVER");
    signal(SIGPIPE, onBrokenPipe);
}
