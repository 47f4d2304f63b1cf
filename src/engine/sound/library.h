#pragma once
#include <memory>

#include "engine/sound/bank.h"
#include "engine/sound/id.h"
#include "engine/sound/score_synth.h"

class SoundSynthThread;

// An event of a loaded bank, with its samples and what it played last.
struct LoadedSoundEvent {
    const SoundEventSettings* settings;
    const SoundBank* bank;
    SoundId id;
    // One sample for each of the event's sounds, made on first use. Long loops have none, as they are streamed.
    std::vector<std::shared_ptr<SoundSample>> samples;
    std::vector<double> lastHeard = {};  // when each of the event's sounds last began
    int lastSound = -1, lastPitch = -1;
    double lastStart = -1e9;
};

// The loaded banks. Sounds are made on the synth thread when they are first needed. They are kept until a new sound
// needs room and they have not been heard for a minute. Long loops are streamed instead, and never whole in memory.
class SoundLibrary {
public:
    // Without a synth thread, samples have their length but stay silent.
    explicit SoundLibrary(SoundSynthThread* synthThread) : _synthThread(synthThread) {}

    const SoundBank& add(std::string name, const Json& json);
    const SoundBank* findBank(std::string_view name) const;
    void remove(const SoundBank* bank);

    LoadedSoundEvent* find(SoundId id) const;
    std::vector<LoadedSoundEvent*> loadedEvents() const;
    // A long loop begins at the second `from`. Any other sound is made whole.
    std::shared_ptr<SoundSample> sample(LoadedSoundEvent& event, int sound, double from);
    ScoreSynth makeSynth(const LoadedSoundEvent& event, int sound) const;
    ScoreSynth makeStreamSynth(const LoadedSoundEvent& event, int sound, double from) const;
    float seconds(const LoadedSoundEvent& event) const;  // the length of the event's longest sound

private:
    struct Shelf {
        std::string name;
        SoundBank bank;
        std::vector<LoadedSoundEvent> events;
    };
    std::vector<ScoreSynth::Part> parts(const LoadedSoundEvent& event, const SoundScore& score) const;
    void makeRoom(double now);
    const SoundInstrument* findInstrument(const SoundBank& preferred, const std::string& name) const;

    std::vector<std::unique_ptr<Shelf>> _shelves;
    SoundSynthThread* _synthThread;
};
