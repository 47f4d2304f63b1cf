#pragma once
#include <optional>

#include "engine/base/living_object.h"
#include "engine/data/fields.h"
#include "engine/math/math.h"
#include "engine/sound/id.h"

class SceneObject;
class SoundPlayback;

// The result codes of the sound system, which does not throw exceptions.
ENUM(SoundResult, Ok, NoSuchEvent, NoSuchBus, NoSuchParameter, NoSuchLabel, NoSuchBank, InstanceEnded, NoFreeVoice)

enum class SoundStop { WithFade, AtOnce };
enum class SoundState { Stopped, Playing, Stopping };

// A handle to an instance of a sound event. Copies refer to the same instance. They become empty once the instance has
// been released and has stopped, or when its bank is unloaded.
class SoundInstance {
public:
    SoundInstance() = default;
    explicit operator bool() const { return find(); }
    friend bool operator==(const SoundInstance&, const SoundInstance&) = default;

    // Starts or restarts the sound. Events on cooldown and one-shots out of earshot are not started.
    SoundResult start();
    SoundResult stop(SoundStop how);
    SoundResult release();  // frees the instance as soon as it has stopped
    SoundState state() const;

    SoundResult setVolume(float volume);
    SoundResult setPitch(float factor);
    SoundResult setPaused(bool paused);
    SoundResult setTimeline(double seconds);
    double timeline() const;
    SoundResult setParameter(std::string_view name, float value);  // a parameter of the event, not a global one
    SoundResult setPosition(Vec3 position);
    // Makes the sound follow the object. When the object is destroyed, the sound stays at its last position.
    SoundResult attach(const SceneObject& object);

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

// A group of events with a shared volume. Buses are nested by their paths, and "bus:/" is the root.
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
    Device,   // the computer's sound output, or Silence if it has none
    Silence,  // playback advances, but no sound is produced
    Tape,     // the mix is recorded in memory, for tests and tools
};

struct SoundEvent {
    SoundId id;
    double seconds;  // the length of the event's longest sound, with its tail
    bool loops;
};

// Plays the game's sounds. Owns the loaded banks with their events, the instances, the buses and the global parameters.
// Banks are text files whose sounds are synthesised on demand; content/sounds/README.md explains them.
//
//     _sound->play("event:/Interface/Tap");
//     _sound->bus("bus:/Music").setVolume(0.5f);
class SoundSystem : public LivingObject {
public:
    explicit SoundSystem(SoundOutput output = SoundOutput::Device);
    ~SoundSystem() override;

    // Queues a bank for loading: a content file by its address, or a text under the given name. One bank is loaded per
    // frame, and errors in it are logged. A bank that is already loaded is not reloaded.
    void loadBank(std::string address);
    void loadBank(std::string name, std::string text);
    SoundResult unloadBank(std::string_view name);  // also stops the bank's sounds
    bool hasBank(std::string_view name) const;
    bool isLoadingBanks() const;
    bool isLoadingSamples() const;

    std::optional<SoundEvent> event(SoundId id) const;

    SoundInstance create(SoundId event);  // logs a warning and returns an empty handle if there is no such event
    Event<SoundId> onCreated;             // raised for each new instance, with the ID of its event
    // Plays an event and frees its instance automatically when it ends. Does nothing if the ID is empty.
    SoundResult play(SoundId event, Vec3 position = {});
    SoundResult play(SoundId event, const SceneObject& attachedTo);

    SoundResult setParameter(std::string_view name, float value);
    SoundResult setParameter(std::string_view name, std::string_view label);
    SoundBus bus(std::string_view path);
    void setListener(Vec3 position);
    void suspend();  // mutes the output and pauses all sounds
    void resume();

    const std::vector<float>& tape() const;  // the recording of SoundOutput::Tape: interleaved stereo at 48 kHz

private:
    void update();
    SoundResult playOnce(SoundInstance instance);

    struct State;
    State* const _state;
};
