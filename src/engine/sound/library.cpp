#include "engine/sound/library.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/sound/synth_thread.h"

const SoundBank& SoundLibrary::add(std::string name, const Json& json) {
    Shelf& shelf = *_shelves.emplace_back(new Shelf{std::move(name), {}, {}});
    shelf.bank.read(shelf.name, json);
    for (const auto& [path, settings] : shelf.bank.events)
        shelf.events.push_back(
            {&settings, &shelf.bank, path, std::vector<std::shared_ptr<SoundSample>>(settings.sounds.size())});
    return shelf.bank;
}

const SoundBank* SoundLibrary::findBank(std::string_view name) const {
    for (const auto& shelf : _shelves)
        if (shelf->name == name) return &shelf->bank;
    return nullptr;
}

void SoundLibrary::remove(const SoundBank* bank) {
    std::erase_if(_shelves, [&](const auto& shelf) { return &shelf->bank == bank; });
}

// Searches the most recently loaded bank first, so that a bank can override the events of earlier ones.
LoadedSoundEvent* SoundLibrary::find(SoundId id) const {
    for (auto shelf = _shelves.rbegin(); shelf != _shelves.rend(); ++shelf)
        for (LoadedSoundEvent& event : (*shelf)->events)
            if (event.id == id) return &event;
    return nullptr;
}

std::vector<LoadedSoundEvent*> SoundLibrary::loadedEvents() const {
    std::vector<LoadedSoundEvent*> all;
    for (const auto& shelf : _shelves)
        for (LoadedSoundEvent& event : shelf->events) all.push_back(&event);
    return all;
}

const SoundInstrument* SoundLibrary::findInstrument(const SoundBank& preferred, const std::string& name) const {
    if (const auto own = preferred.instruments.find(name); own != preferred.instruments.end()) return &own->second;
    for (const auto& shelf : _shelves)
        if (const auto other = shelf->bank.instruments.find(name); other != shelf->bank.instruments.end())
            return &other->second;
    return nullptr;
}

std::vector<ScoreSynth::Part> SoundLibrary::parts(const LoadedSoundEvent& event, const SoundScore& score) const {
    std::vector<ScoreSynth::Part> parts;
    for (ScoreTrack& track : score.tracks()) {
        const SoundInstrument* found = findInstrument(*event.bank, track.part.instrument);
        if (!found) logError("{}: there is no instrument '{}'", event.id.path(), track.part.instrument);
        SoundInstrument instrument = found ? *found : SoundInstrument();  // a plain tone if it is missing
        instrument.volume *= track.part.volume * score.volume;
        instrument.pan = clamp(instrument.pan + track.part.pan, -1.f, 1.f);
        instrument.reverb *= track.part.reverb;
        instrument.echo *= track.part.echo;
        parts.push_back({std::move(instrument), std::move(track.notes)});
    }
    return parts;
}

ScoreSynth SoundLibrary::makeSynth(const LoadedSoundEvent& event, int sound) const {
    const SoundScore& score = event.settings->sounds[size_t(sound)];
    return {score, parts(event, score)};
}

ScoreSynth SoundLibrary::makeStreamSynth(const LoadedSoundEvent& event, int sound, double from) const {
    const SoundScore& score = event.settings->sounds[size_t(sound)];
    return {score, parts(event, score), from};
}

void SoundLibrary::makeRoom(double now) {
    static constexpr double memory = 60;  // seconds
    for (LoadedSoundEvent* event : loadedEvents()) {
        if (now - event->lastStart <= memory) continue;
        for (std::shared_ptr<SoundSample>& sample : event->samples)
            if (sample.use_count() == 1) sample.reset();
    }
}

std::shared_ptr<SoundSample> SoundLibrary::sample(LoadedSoundEvent& event, int sound, double from) {
    static constexpr float longest = 6;  // seconds; longer loops are streamed
    std::shared_ptr<SoundSample>& kept = event.samples[size_t(sound)];
    if (kept) return kept;
    const SoundScore& score = event.settings->sounds[size_t(sound)];
    const bool isStream = score.loop && score.seconds() > longest;
    auto synth = std::make_unique<ScoreSynth>(isStream ? makeStreamSynth(event, sound, from) : makeSynth(event, sound));
    const std::shared_ptr<SoundSample> sample = synth->sample();
    if (!isStream) {
        makeRoom(event.lastStart);
        kept = sample;
    }
    if (_synthThread) _synthThread->add(std::move(synth));
    return sample;
}

float SoundLibrary::seconds(const LoadedSoundEvent& event) const {
    float longest = 0;
    for (const SoundScore& score : event.settings->sounds)
        longest = std::max(longest, ScoreSynth::seconds(score, parts(event, score)));
    return longest;
}
