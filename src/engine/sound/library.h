#pragma once
#include <memory>

#include "engine/sound/bank.h"
#include "engine/sound/id.h"
#include "engine/sound/score_synth.h"

class SoundSynthThread;

// An event of a loaded bank, with its samples and playback history.
struct LoadedSoundEvent {
    const SoundEventSettings* settings;
    const SoundBank* bank;
    SoundId id;
    // The samples of the event's sounds; null if not cached. Long loops are streamed and never cached.
    std::vector<std::shared_ptr<SoundSample>> samples;
    std::vector<double> lastHeard = {};  // when each of the event's sounds was last started
    int lastSound = -1, lastPitch = -1;
    double lastStart = -1e9;
};

// Stores the loaded banks and caches their samples, which the synth thread synthesises on demand. When a new sample is
// cached, unused samples of events that have not started for a minute are evicted. Long loops are streamed, not cached.
class SoundLibrary {
public:
    // If `synthThread` is null, `sample` returns samples of the right length that are never synthesised.
    explicit SoundLibrary(SoundSynthThread* synthThread) : _synthThread(synthThread) {}

    const SoundBank& add(std::string name, const Json& json);
    const SoundBank* findBank(std::string_view name) const;
    void remove(const SoundBank* bank);

    LoadedSoundEvent* find(SoundId id) const;
    std::vector<LoadedSoundEvent*> loadedEvents() const;
    // Returns the sample of a sound. `from` is the start position in seconds, which only applies to long loops.
    std::shared_ptr<SoundSample> sample(LoadedSoundEvent& event, int sound, double from);
    ScoreSynth makeSynth(const LoadedSoundEvent& event, int sound) const;
    ScoreSynth makeStreamSynth(const LoadedSoundEvent& event, int sound, double from) const;
    float seconds(const LoadedSoundEvent& event) const;  // the length of the event's longest sound, with its tail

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
