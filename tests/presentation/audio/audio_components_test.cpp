#include "engine/animation/animator.h"
#include "engine/canvas/button.h"
#include "engine/canvas/toggle.h"
#include "engine/particles/particle_system.h"
#include "presentation/audio/AudioAnimationManager.h"
#include "presentation/audio/AudioParticleEvent.h"
#include "presentation/audio/audio_game.h"

// Tests sound components in prefabs. The listener is at the world's origin, and cannot hear event:/Step from more than
// 5 units away.
struct AudioComponents : AudioTest {
    AudioComponents()
        : AudioTest(R"(["bus:/Music", "bus:/SFX"])",
                    R"({"type": "AudioConfig", "musicEvents": [{"scene": "Default"}]})",
                    R"(, "event:/Step": {"near": 1, "far": 5, "sounds": [{"bar": 0.1, "notes": {"pipe": "c5"}}]},
                         "event:/Tap": {"sounds": [{"bar": 0.1, "notes": {"pipe": "c5"}}]})") {}
    SceneObject& make(const char* components) {
        _files.emplace_back(ContentFiles::folder() + "/Thing" + std::to_string(_files.size()) + ".json");
        std::ofstream(_files.back()) << components;
        ContentFiles::useFolder(ContentFiles::folder());  // makes the game find the new file
        return spawn("Thing" + std::to_string(_files.size() - 1), scope);
    }
    bool isHeard() {
        const bool heard = loudness() > 0.01f;
        game.run(0.5);
        return heard;
    }

private:
    std::vector<std::string> _files;
};

TEST_F(AudioComponents, ControlsAndTheirSounds) {
    SceneObject& custom = make(R"({"components": {"Rectangle": {}, "Button": {},
        "AudioButton": {"buttonType": "Custom", "customEvent": "event:/Tap"}}})");
    custom.get<Button>()->click();
    EXPECT_FALSE(log.has("event:/Tap")) << "nothing is asked of the sound before it is ready";
    start();
    custom.get<Button>()->click();
    EXPECT_TRUE(isHeard());
    make(R"({"components": {"Rectangle": {}, "Button": {}, "AudioButton": {"customEvent": "event:/Tap"}}})")
        .get<Button>()
        ->click();
    EXPECT_FALSE(isHeard()) << "a default one has no sound of its own";

    Toggle& toggle = *make(R"({"components": {"Rectangle": {}, "Toggle": {},
        "AudioUIToggleExtension": {"buttonType": "Custom", "customEvent": "event:/Tap"}}})")
                          .get<Toggle>();
    toggle.set(true);
    EXPECT_TRUE(isHeard());
    toggle.set(false);
    EXPECT_TRUE(isHeard());
    EXPECT_EQ(log.text(), "");
    make(R"({"components": {"AudioButton": {}}})");
    EXPECT_TRUE(log.has("cannot find Button component!"));
}

TEST_F(AudioComponents, ClipsAreHeardWhereTheirCharacterIs) {
    start();
    SceneObject& worker = make(R"({"at": [20, 0, 0], "components": {"Animator": {}, "AudioAnimationManager":
        {"audioPositioningData": [{"ID": "foot", "AudioEvent": "event:/Step", "PositioningObject": "Foot"}]}},
        "children": [{"name": "Foot", "at": [-20, 0, 0]}]})");
    auto& manager = *worker.get<AudioAnimationManager>();
    const auto hears = [&](const char* text, float weight, const char* name = "PlayAudioEvent") {
        manager.OnClipEvent(*worker.get<Animator>(), ClipEvent{0, name, text}, weight);
        return isHeard();
    };
    EXPECT_TRUE(hears("foot", 1)) << "its foot is near";
    EXPECT_FALSE(hears("event:/Step", 1)) << "it is not";
    EXPECT_FALSE(hears("foot", 0.4f)) << "another clip is seen more";
    EXPECT_TRUE(hears("foot", 0.6f));
    EXPECT_FALSE(hears("event:/Tap", 0.005f));
    EXPECT_FALSE(hears("event:/Tap", 1, "Bite"));
    manager.Is3dSpace = false;
    EXPECT_TRUE(hears("event:/Step", 1)) << "in the interface, places do not matter";
    EXPECT_EQ(log.text(), "");
}

TEST_F(AudioComponents, ParticlesKeepOneSoundWhileTheyLast) {
    start();
    SceneObject& effect = make(R"({"components": {
        "ParticleSystem": {"rate": 20, "duration": 0.3, "lifetime": 0.1},
        "AudioParticleEvent": {"audioReference": "event:/Fan", "stopSoundWhenParticlesStop": true}}})");
    EXPECT_FALSE(isHeard());
    for (int i = 0; i < 3; ++i) {
        effect.get<ParticleSystem>()->play();
        game.run(0.1);
        EXPECT_GT(loudness(), 0.05f);
        EXPECT_LT(loudness(), 0.15f) << "one at a time";
        game.run(1);
        EXPECT_FALSE(isHeard());
    }
    effect.get<ParticleSystem>()->play();
    game.run(0.1);
    effect.destroy();
    EXPECT_FALSE(isHeard());
    EXPECT_EQ(log.text(), "");
}
