#pragma once
#include <optional>

#include "engine/base/living.h"
#include "engine/data/fields.h"
#include "engine/math/math.h"
#include "engine/sound/id.h"

class SceneObject;
class SoundStage;

// What became of a call. Nothing in this layer throws, and unknown names do no harm.
ENUM(SoundResult, Ok, NoSuchEvent, NoSuchBus, NoSuchParameter, NoSuchLabel, NoSuchBank, InstanceEnded, NoFreeVoice)

enum class SoundStop { WithFade, AtOnce };
enum class SoundState { Stopped, Playing, Stopping };

// One sounding (or silent) event. Copies mean the same one; it is empty once the sound has been released and is over.
class SoundInstance {
public:
    SoundInstance() = default;
    explicit operator bool() const { return find(); }
    friend bool operator==(const SoundInstance&, const SoundInstance&) = default;

    SoundResult start();  // from the beginning, also while it plays
    SoundResult stop(SoundStop how);
    SoundResult release();  // it is freed as soon as it is silent
    SoundState state() const;

    SoundResult setVolume(float volume);
    SoundResult setPitch(float factor);
    SoundResult setPaused(bool paused);
    SoundResult setTimeline(double seconds);
    double timeline() const;
    SoundResult setParameter(std::string_view name, float value);  // one of the event's own, not a global one
    SoundResult setPosition(Vec3 position);
    SoundResult attach(const SceneObject& object);  // follows it; where it ends, the sound stays

    struct Playing;

private:
    friend class SoundSystem;
    SoundInstance(SoundStage* stage, unsigned place, unsigned generation)
        : _stage(stage), _place(place), _generation(generation) {}
    template <class Change>
    SoundResult change(Change change);
    Playing* find() const;

    SoundStage* _stage = nullptr;
    unsigned _place = 0, _generation = 0;
};

// A volume that many events share. Buses lie in each other by their paths: all in "bus:/".
class SoundBus {
public:
    SoundBus() = default;
    explicit operator bool() const { return _stage; }

    SoundResult setVolume(float volume);
    SoundResult setMuted(bool muted);
    SoundResult setPaused(bool paused);
    SoundResult stopAll(SoundStop how);

private:
    friend class SoundSystem;
    SoundBus(SoundStage* stage, int index) : _stage(stage), _index(index) {}
    template <class Change>
    SoundResult change(Change change);

    SoundStage* _stage = nullptr;
    int _index = -1;
};

enum class SoundOutput {
    Device,   // the machine's loudspeakers, or Silence where it has none
    Silence,  // time passes, but nothing is worked out
    Tape,     // all that is heard is kept, for tests and recordings
};

struct SoundEvent {
    SoundId id;
    double seconds;  // of its longest sound, tail included
    bool loops;
};

// Everything that is heard: banks with their events, what plays of them, buses and global parameters. Banks are files
// of text that become sound when an event is first started; content/sounds/README.md explains them.
//
//     _sound->play("event:/Interface/Tap");
//     _sound->bus("bus:/Music").setVolume(0.5f);
class SoundSystem : public Living {
public:
    explicit SoundSystem(SoundOutput output = SoundOutput::Device);
    ~SoundSystem() override;

    // A content file by its address, or a text with a name for messages. Banks are read in the frames that follow;
    // what is wrong in them is logged, and one that is there already stays as it is.
    void loadBank(std::string address);
    void loadBank(std::string name, std::string text);
    SoundResult unloadBank(std::string_view name);  // what plays of it ends
    bool hasBank(std::string_view name) const;
    bool isLoadingBanks() const;
    bool isLoadingSamples() const;

    std::optional<SoundEvent> event(SoundId id) const;

    SoundInstance create(SoundId event);  // empty when there is no such event, which is logged
    Event<SoundId> onCreated;             // for whoever wants to know what is heard
    // Plays once without further care; for no event at all it does nothing.
    SoundResult play(SoundId event, Vec3 position = {});
    SoundResult play(SoundId event, const SceneObject& attachedTo);

    SoundResult setParameter(std::string_view name, float value);
    SoundResult setParameter(std::string_view name, std::string_view label);
    SoundBus bus(std::string_view path);
    void setListener(Vec3 position);
    void suspend();  // silence, and all sounds stand still
    void resume();

    const std::vector<float>& tape() const;  // left and right in turn, 48,000 times a second

private:
    void update();
    SoundResult playOnce(SoundInstance instance);

    struct State;
    State* const _state;
};
