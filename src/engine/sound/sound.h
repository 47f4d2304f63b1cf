#pragma once
#include <new>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/math.h"
#include "engine/sound/id.h"

// What became of a call. Nothing in this layer throws, and unknown names do no harm.
enum class SoundResult { Ok, NoSuchEvent, NoSuchBus, NoSuchParameter, NoSuchLabel, NoSuchBank, InstanceEnded, NoFreeVoice };
const char* toText(SoundResult result);

enum class SoundStop { WithFade, AtOnce };
enum class SoundState { Stopped, Playing, Stopping };
enum class SoundOutput {
    Device,   // the machine's loudspeakers, or Silence where it has none
    Silence,  // time passes, but nothing is worked out
    Tape,     // all that `update` plays is kept, for tests and recordings
};

class SoundStage;

// One sounding (or silent) event. Copies mean the same one; it is empty once the sound has been released and is over.
class SoundInstance {
public:
    SoundInstance() = default;
    explicit operator bool() const;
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
    // Follows a thing for as long as it lives. `thing` is a reference that is false afterwards and has a
    // `worldPosition()` until then.
    template <class Thing>
    SoundResult attach(Thing thing) {
        static_assert(std::is_trivially_copyable_v<Thing> && sizeof(Thing) <= sizeof(Anchor::thing));
        Anchor anchor;
        new (anchor.thing) Thing(thing);
        anchor.find = [](const void* from, Vec3& position) {
            const Thing& thing = *static_cast<const Thing*>(from);
            if (!thing) return false;
            position = thing->worldPosition();
            return true;
        };
        return attach(anchor);
    }

    struct Playing;

private:
    friend class SoundSystem;
    struct Anchor {
        alignas(8) unsigned char thing[16];
        bool (*find)(const void* thing, Vec3& position) = nullptr;
    };
    template <class Change>
    SoundResult change(Change change);
    SoundInstance(SoundStage* stage, unsigned place, unsigned generation)
        : _stage(stage), _place(place), _generation(generation) {}
    SoundResult attach(const Anchor& anchor);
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
    template <class Change>
    SoundResult change(Change change);
    SoundBus(SoundStage* stage, int index) : _stage(stage), _index(index) {}

    SoundStage* _stage = nullptr;
    int _index = -1;
};

struct SoundEvent {
    std::string path;
    double seconds;  // of the longest of its sounds, tail included; a loop's tail begins anew with each lap
    bool loops;
};

// Everything that is heard: the banks with their events, what plays of them, the buses and the global parameters.
// The files are texts that become sound when an event is first started; content/sounds/README.md explains them.
class SoundSystem {
public:
    explicit SoundSystem(SoundOutput output = SoundOutput::Device);
    ~SoundSystem();
    SoundSystem(const SoundSystem&) = delete;

    void update(double seconds);  // once a frame

    // Banks are read in later frames. What is wrong in one is logged with file, line and field.
    void loadBank(std::string name, std::string text);
    void loadBankFile(std::string path);
    SoundResult unloadBank(std::string_view name);  // what plays of it ends
    bool hasBank(std::string_view name) const;
    bool isLoadingBanks() const;
    bool isLoadingSamples() const;

    std::optional<SoundEvent> event(SoundId id) const;
    std::vector<SoundEvent> events() const;

    // An empty instance when there is no such event.
    SoundInstance create(SoundId event);
    // Plays once without further care. No event at all is no mistake.
    SoundResult play(SoundId event, Vec3 position = {});
    template <class Thing>
    SoundResult playAttached(SoundId event, Thing thing) {
        if (!event) return SoundResult::Ok;
        SoundInstance instance = create(event);
        instance.attach(thing);
        return playOnce(instance);
    }

    SoundResult setParameter(std::string_view name, float value);
    SoundResult setParameter(std::string_view name, std::string_view label);
    SoundBus bus(std::string_view path);
    void setListener(Vec3 position);  // what is nearer than an event's `near` is heard in full
    void suspend();                   // silence, and all sounds stand still
    void resume();

    const std::vector<float>& tape() const;  // left and right in turn, 48,000 times a second
    bool saveTape(const std::string& path) const;  // as a WAV file

private:
    SoundResult playOnce(SoundInstance instance);

    struct State;
    State* const _state;
};
