#pragma once
#include <optional>

#include "engine/base/living_object.h"
#include "engine/data/fields.h"
#include "engine/math/math.h"
#include "engine/sound/id.h"

class SceneObject;
class SoundPlayback;

// The result of a call. Nothing in this layer throws, and unknown names do no harm.
ENUM(SoundResult, Ok, NoSuchEvent, NoSuchBus, NoSuchParameter, NoSuchLabel, NoSuchBank, InstanceEnded, NoFreeVoice)

enum class SoundStop { WithFade, AtOnce };
enum class SoundState { Stopped, Playing, Stopping };

// An event that plays or can play. Copies stand for the same instance. They are empty once the sound has been released
// and is over.
class SoundInstance {
public:
    SoundInstance() = default;
    explicit operator bool() const { return find(); }
    friend bool operator==(const SoundInstance&, const SoundInstance&) = default;

    SoundResult start();  // starts the sound, or starts it anew if it plays already
    SoundResult stop(SoundStop how);
    SoundResult release();  // the instance is freed as soon as it is silent
    SoundState state() const;

    SoundResult setVolume(float volume);
    SoundResult setPitch(float factor);
    SoundResult setPaused(bool paused);
    SoundResult setTimeline(double seconds);
    double timeline() const;
    SoundResult setParameter(std::string_view name, float value);  // a parameter of the event, not a global one
    SoundResult setPosition(Vec3 position);
    SoundResult attach(const SceneObject& object);  // the sound follows the object, and stays where the object ends

    struct Playing;

private:
    friend class SoundSystem;
    SoundInstance(SoundPlayback* playback, unsigned place, unsigned generation)
        : _playback(playback), _place(place), _generation(generation) {}
    template <class Change>
    SoundResult change(Change change);
    Playing* find() const;

    SoundPlayback* _playback = nullptr;
    unsigned _place = 0, _generation = 0;
};

// A group of events with a common volume. Buses lie within one another as their paths say; all lie in "bus:/".
class SoundBus {
public:
    SoundBus() = default;
    explicit operator bool() const { return _playback; }

    SoundResult setVolume(float volume);
    SoundResult setMuted(bool muted);
    SoundResult setPaused(bool paused);
    SoundResult stopAll(SoundStop how);

private:
    friend class SoundSystem;
    SoundBus(SoundPlayback* playback, int index) : _playback(playback), _index(index) {}
    template <class Change>
    SoundResult change(Change change);

    SoundPlayback* _playback = nullptr;
    int _index = -1;
};

enum class SoundOutput {
    Device,   // the machine's loudspeakers; Silence if it has none
    Silence,  // time passes, but no sound is made
    Tape,     // all that is heard is recorded, for tests and tools
};

struct SoundEvent {
    SoundId id;
    double seconds;  // the length of the event's longest sound, with its tail
    bool loops;
};

// The sound of the game: banks with their events, the instances that play, buses and global parameters. Banks are text
// files, which become sound when an event is first started; content/sounds/README.md explains them.
//
//     _sound->play("event:/Interface/Tap");
//     _sound->bus("bus:/Music").setVolume(0.5f);
class SoundSystem : public LivingObject {
public:
    explicit SoundSystem(SoundOutput output = SoundOutput::Device);
    ~SoundSystem() override;

    // Loads a bank: a content file by its address, or a text under a name of its own. Banks are read in the following
    // frames. Mistakes in them are logged. A bank that is loaded already stays as it is.
    void loadBank(std::string address);
    void loadBank(std::string name, std::string text);
    SoundResult unloadBank(std::string_view name);  // ends the bank's sounds, too
    bool hasBank(std::string_view name) const;
    bool isLoadingBanks() const;
    bool isLoadingSamples() const;

    std::optional<SoundEvent> event(SoundId id) const;

    SoundInstance create(SoundId event);  // empty when there is no such event, which is logged
    Event<SoundId> onCreated;             // called with the event of each new instance
    // Plays an event once, without an instance to look after. An empty id does nothing.
    SoundResult play(SoundId event, Vec3 position = {});
    SoundResult play(SoundId event, const SceneObject& attachedTo);

    SoundResult setParameter(std::string_view name, float value);
    SoundResult setParameter(std::string_view name, std::string_view label);
    SoundBus bus(std::string_view path);
    void setListener(Vec3 position);
    void suspend();  // makes everything silent, and stops all sounds where they are
    void resume();

    const std::vector<float>& tape() const;  // the recorded sound: left and right in turn, 48,000 times a second

private:
    void update();
    SoundResult playOnce(SoundInstance instance);

    struct State;
    State* const _state;
};
