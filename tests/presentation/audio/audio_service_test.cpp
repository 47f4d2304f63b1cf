#include "engine/sound/mixer.h"
#include "presentation/audio/CampaignAudioSettings.h"
#include "presentation/audio/audio_game.h"

TEST_F(AudioTest, StartsWithMusicAndSaysSo) {
    EXPECT_FALSE(audio().HasBeenInitialised());
    start();
    EXPECT_TRUE(audio().HasBeenInitialised());
    EXPECT_EQ(ready, 1);
    EXPECT_GT(loudness(), 0.01f);
    const SoundInstance hum = audio().IsAudioPlaying("event:/Hum");
    EXPECT_EQ(hum.state(), SoundState::Playing);
    EXPECT_TRUE(audio().IsAudioPlaying("event:/Wind"));

    start("Nothing");  // as when an event starts, which loads additional sound banks
    EXPECT_EQ(ready, 2);
    EXPECT_EQ(audio().IsAudioPlaying("event:/Hum"), hum) << "the music goes on";
    EXPECT_EQ(audio().LoopedAudiosCurrentlyPlaying().size(), 2u);
    EXPECT_EQ(log.text(), "");
}

TEST_F(AudioTest, VolumesAreKeptAndReachTheirBuses) {
    start();
    const float full = loudness();
    audio().SetMusicVolume(0.5f);
    game.run(0.2);
    EXPECT_NEAR(loudness(), full / 2, full / 10);
    audio().SetMusicVolume(1.7f);
    game.run(0.2);
    EXPECT_NEAR(loudness(), full, full / 10);
    EXPECT_FLOAT_EQ(preferences.getFloat("musicVol"), 1.7f);
    audio().SetMusicVolume(-0.2f);
    game.run(0.2);
    EXPECT_LT(loudness(), 0.001f);
    audio().PlaySFX("event:/Bell");
    EXPECT_GT(loudness(), 0.01f) << "effects have their own";
    EXPECT_EQ(audio().SFXVolume(), 1);
}

TEST_F(AudioTest, ASoundIsNotRepeatedAtOnce) {
    start();
    audio().SetMusicVolume(0);
    audio().PlaySFX("event:/Bell");
    game.run(0.03);
    EXPECT_FALSE(audio().PlayLoopedAudio("event:/Bell"));
    game.run(0.03);
    SoundInstance second = audio().PlayLoopedAudio("event:/Bell");
    EXPECT_TRUE(second);
    audio().PlaySFX({});
    EXPECT_FALSE(audio().PlayLoopedAudio({}));
    EXPECT_EQ(log.text(), "");
}

TEST_F(AudioTest, LoopsRunOnceUnlessMoreAreAllowed) {
    start();
    const SoundInstance fan = audio().PlayLoopedAudio("event:/Fan");
    game.run(0.1);
    EXPECT_EQ(audio().PlayLoopedAudio("event:/Fan"), fan);
    const SoundInstance other = audio().PlayLoopedAudio("event:/Fan", true);
    EXPECT_TRUE(other);
    EXPECT_NE(other, fan);
    audio().StopLoopedAudio(fan);
    game.run(0.1);
    EXPECT_FALSE(fan);
    EXPECT_EQ(audio().IsAudioPlaying("event:/Fan"), other);
    audio().StopLoopedAudio(other);
    EXPECT_FALSE(audio().IsAudioPlaying("event:/Fan"));
}

TEST_F(AudioTest, ParametersMayBeGlobalOrTheEventsOwn) {
    start();
    audio().PlaySFX("event:/Bell", {}, {{"Mood", 2}});
    EXPECT_EQ(log.text(), "");
    game.run(0.1);
    audio().PlaySFX("event:/Bell", {}, {{"Mod", 2}});
    EXPECT_TRUE(log.has("Setting Global Parameter [Mod] with value [2]"));
    EXPECT_TRUE(log.has("Setting EventInstance Parameter [Mod] with value [2]"));
    LogRecorder::text().clear();
    audio().PlaySFX("event:/Bel");
    EXPECT_FALSE(audio().PlayLoopedAudio("event:/Bel"));
    EXPECT_FALSE(audio().IsAudioPlaying("event:/Bel")) << "what does not play is not kept";
    EXPECT_TRUE(log.has("There is no sound 'event:/Bel'"));
    EXPECT_EQ(audio().Config().GetAudioEvent("UI.Bell")->SoundEvent, SoundId("event:/Bell"));
    EXPECT_EQ(audio().Config().GetAudioEvent("ui.bell"), nullptr);
}

TEST_F(AudioTest, ALoopThatFindsNoVoiceLeavesNothingBehind) {
    start();
    std::vector<SoundInstance> crowd(SoundMixer::voiceCount);
    for (SoundInstance& each : crowd) (each = sound.create("event:/Fan")).start();
    EXPECT_FALSE(audio().PlayLoopedAudio("event:/Bell"));
    EXPECT_TRUE(log.has("StartAudio: Starting Audio"));
    EXPECT_FALSE(audio().IsAudioPlaying("event:/Bell"));
    for (SoundInstance& each : crowd) each.stop(SoundStop::AtOnce);
    game.run(0.2);
    EXPECT_TRUE(audio().PlayLoopedAudio("event:/Bell")) << "it may be tried again";
}

struct MissingBus : AudioTest {
    MissingBus() : AudioTest(R"(["bus:/Music"])") {}
};
TEST_F(MissingBus, KeepsNobodyWaitingForLong) {
    start("Banks", 2.4);
    EXPECT_EQ(ready, 0);
    game.run(0.6);
    EXPECT_EQ(ready, 1);
    EXPECT_TRUE(log.has("Failed to set bus volume after multiple attempts. bus:/SFX"));
    LogRecorder::text().clear();
    audio().SetSFXVolume(0);
    sound.loadBank("late", R"({"buses": ["bus:/SFX"]})");
    game.run(1);
    audio().StopLoopedAudio(audio().IsAudioPlaying("event:/Hum"));
    audio().StopLoopedAudio(audio().IsAudioPlaying("event:/Wind"));
    audio().PlaySFX("event:/Bell");
    EXPECT_LT(loudness(), 0.001f) << "a bus that comes late gets its volume";
}

struct NoMusic : AudioTest {
    NoMusic() : AudioTest("[]", R"({"type": "AudioConfig"})") {}
};
TEST_F(NoMusic, IsNamedAndLeavesTheGameSilent) {
    start();
    EXPECT_TRUE(log.has("AudioConfig: Cannot find default music event!"));
    EXPECT_FALSE(audio().HasBeenInitialised());
    EXPECT_EQ(ready, 0);
}

// The main campaign's sound banks must contain every sound that AudioConfig uses.
TEST(AudioContent, NamesOnlySoundsThatExist) {
    LogRecorder log;
    Game game;
    TemporaryFolder kept;
    FakeHttp fake;
    HttpClient http{fake};
    ContentDownloader files{http, kept.path()};
    SoundSystem sound(SoundOutput::Silence);
    const Asset<CampaignAudioSettings> campaign("settings/presentation/CampaignAudio");
    Task<Result<>> lists = files.initialise();
    ASSERT_TRUE(lists.result());
    const Result<std::vector<std::string>> banks = files.locate({campaign->AddressableLabel}).result();
    for (const std::string& name : *banks) sound.loadBank(name.substr(0, name.rfind('.')));
    game.run(0.2);
    const Asset<AudioConfig> config("settings/presentation/AudioConfig");
    for (const AudioEventItem& item : config->audioEvents) EXPECT_TRUE(sound.event(item.SoundEvent)) << item.TypeName;
    for (const MusicItem& item : config->musicEvents) EXPECT_TRUE(sound.event(item.musicEvent));
    EXPECT_EQ(log.text(), "");
}
