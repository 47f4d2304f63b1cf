#pragma once
#include <deque>
#include <optional>

#include "engine/sound/desk.h"
#include "engine/sound/library.h"
#include "engine/sound/mixer.h"
#include "engine/sound/sound.h"

// An instance of an event. Its place is used again once it is free.
struct SoundInstance::Playing {
    unsigned generation = 0;
    SoundSource* source = nullptr;  // null: free
    bool isStarted = false, isStopping = false, isPaused = false, isReleased = false;
    int bus = 0, voice = -1, sound = -1;
    double hushesUntil = 0;  // when its last bar is over: then only the room rings on
    int64_t roundEnd = 0;    // of a tune, in frames that have been heard
    bool passesOn = false;   // to another tune, as soon as this one has faded
    unsigned order = 0;      // grows with every start
    float volume = 1, pitch = 1;
    float variedVolume = 1, variedPitch = 0;  // the latter in semitones
    std::optional<double> from;               // where the next start begins, if that was chosen
    Vec3 position;
    Ref<const SceneObject> attachedTo;
    std::map<std::string, float, std::less<>> parameters;  // of its own
};

// All instances, and the mixer's voices they sing with.
class SoundStage {
public:
    using Playing = SoundInstance::Playing;

    SoundStage(SoundLibrary& library, SoundDesk& desk, SoundMixer& mixer, uint32_t seed)
        : _library(library), _desk(desk), _mixer(mixer), _seed(seed) {}

    SoundDesk& desk() { return _desk; }
    void update(double now);  // follows what moves and frees what has ended

    unsigned create(SoundSource& source);  // its place
    Playing& at(unsigned place) { return _instances[place]; }

    SoundResult start(Playing& playing);
    void stop(Playing& playing, SoundStop how);
    void release(Playing& playing);
    SoundResult setParameter(Playing& playing, std::string_view name, float value);
    double timeline(const Playing& playing) const;
    void setTimeline(Playing& playing, double seconds);

    void refresh(Playing& playing);  // after a change of its volume, pitch, position or pause
    void refreshAll();
    void answerParameters();  // loops may change to another of their sounds
    void setListener(Vec3 position);
    void stopBus(int bus, SoundStop how);
    void remove(const SoundBank* bank);  // what plays of it ends

private:
    // Who sings with a voice, and what must live until it is done. Nobody: it fades by itself.
    struct VoiceUse {
        Playing* owner = nullptr;
        std::shared_ptr<SoundSample> sample;
    };

    SoundResult sing(Playing& playing, int sound);
    void leaveVoice(Playing& playing, float fadeSeconds);
    void freeIfDone(Playing& playing);
    void free(Playing& playing);
    void makeRoom(const SoundSource& source);
    void hush(float seconds);
    void voiceEnded(Playing& playing);
    void passOnAfterRound(Playing& playing);
    void answerParameters(Playing& playing);
    bool fits(const Playing& playing, int sound) const;
    int choose(const Playing& playing);
    float choosePitch(SoundSource& source);
    float chooseEntrance(const SoundScore& score);
    size_t below(size_t count);                    // a random number
    float nearness(const Playing& playing) const;  // 0: out of earshot
    float parameter(const Playing& playing, std::string_view name) const;
    SoundMixer::Levels levels(const Playing& playing) const;
    float random();  // from -1 to 1

    SoundLibrary& _library;
    SoundDesk& _desk;
    SoundMixer& _mixer;
    std::deque<Playing> _instances;
    VoiceUse _voices[SoundMixer::voiceCount];
    std::vector<int> _fitting;  // while one is chosen; kept for its memory
    Vec3 _listener;
    double _now = 0;
    unsigned _starts = 0;
    uint32_t _seed;
};
