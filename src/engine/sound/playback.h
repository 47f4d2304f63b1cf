#pragma once
#include <deque>
#include <optional>

#include "engine/sound/desk.h"
#include "engine/sound/library.h"
#include "engine/sound/mixer.h"
#include "engine/sound/sound.h"

// An instance of an event. Its slot is reused once the instance has been freed.
struct SoundInstance::Playing {
    unsigned generation = 0;
    LoadedSoundEvent* event = nullptr;  // null if this slot is free
    bool isStarted = false, isStopping = false, isPaused = false, isReleased = false;
    int bus = 0, voice = -1, sound = -1;
    double ducksUntil = 0;  // when the instance stops ducking other buses
    int64_t roundEnd = 0;   // frames after which a streamed tune has played through; 0: not streamed
    bool passesOn = false;  // another tune starts once this one has faded out
    unsigned order = 0;     // increases with every start, to find the oldest instance
    float volume = 1, pitch = 1;
    float variedVolume = 1, variedPitch = 0;  // variations, chosen at each start; the pitch is in semitones
    std::optional<double> from;               // start position for the next playback in seconds, if one was set
    Vec3 position;
    Ref<const SceneObject> attachedTo;
    std::map<std::string, float, std::less<>> parameters;  // values of the event's own parameters, not of global ones
};

// Owns all instances of events, and plays them on the mixer's voices.
class SoundPlayback {
public:
    using Playing = SoundInstance::Playing;

    SoundPlayback(SoundLibrary& library, SoundDesk& desk, SoundMixer& mixer, uint32_t seed)
        : _library(library), _desk(desk), _mixer(mixer), _seed(seed) {}

    SoundDesk& desk() { return _desk; }
    void update(double now);  // call this every frame; `now` is in seconds

    unsigned create(LoadedSoundEvent& event);  // returns the slot of the new instance, for `at`
    Playing& at(unsigned place) { return _instances[place]; }

    SoundResult start(Playing& playing);
    void stop(Playing& playing, SoundStop how);
    void release(Playing& playing);
    SoundResult setParameter(Playing& playing, std::string_view name, float value);
    double timeline(const Playing& playing) const;
    void setTimeline(Playing& playing, double seconds);

    void refresh(Playing& playing);  // call this after changing an instance's volume, pitch, position or paused state
    void refreshAll();
    void answerParameters();  // call this after changing a global parameter; loops may switch to another sound
    void setListener(Vec3 position);
    void stopBus(int bus, SoundStop how);
    void remove(const SoundBank* bank);  // stops the bank's sounds and frees their instances

private:
    // What a voice is playing. `owner` is null if the voice is free, or if its instance has left it to fade out.
    // `sample` keeps the sample alive until the voice ends.
    struct VoiceUse {
        Playing* owner = nullptr;
        std::shared_ptr<SoundSample> sample;
    };

    SoundResult startVoice(Playing& playing, int sound);
    void leaveVoice(Playing& playing, float fadeSeconds);
    void freeIfDone(Playing& playing);
    void free(Playing& playing);
    void stealOldestIfFull(const LoadedSoundEvent& event);
    void duckBuses(float seconds);
    void voiceEnded(Playing& playing);
    void passOnAfterRound(Playing& playing);
    void answerParameters(Playing& playing);
    bool fits(const Playing& playing, int sound) const;
    int choose(const Playing& playing);
    float choosePitch(LoadedSoundEvent& event);
    float chooseEntrance(const SoundScore& score);
    size_t below(size_t count);                    // returns a random number below `count`
    float nearness(const Playing& playing) const;  // volume factor for the distance; 0 if out of earshot
    float parameter(const Playing& playing, std::string_view name) const;
    SoundMixer::Levels levels(const Playing& playing) const;
    float random();  // returns a random number from -1 to 1

    SoundLibrary& _library;
    SoundDesk& _desk;
    SoundMixer& _mixer;
    std::deque<Playing> _instances;
    VoiceUse _voices[SoundMixer::voiceCount];
    std::vector<int> _fitting;  // scratch list for `choose`; a member to avoid reallocations
    Vec3 _listener;
    double _now = 0;
    unsigned _starts = 0;
    uint32_t _seed;
};
