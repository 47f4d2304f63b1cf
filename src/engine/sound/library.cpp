#include "engine/sound/library.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/sound/workshop.h"

const SoundBank& SoundLibrary::add(std::string name, const Json& json) {
    Shelf& shelf = *_shelves.emplace_back(new Shelf{std::move(name), {}, {}});
    shelf.bank.read(shelf.name, json);
    for (const auto& [path, design] : shelf.bank.events)
        shelf.sources.push_back(
            {&design, &shelf.bank, path, std::vector<std::shared_ptr<SoundSample>>(design.sounds.size())});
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

// Looks first in the bank that was loaded last. So a bank can replace events of other banks while it is loaded.
SoundSource* SoundLibrary::find(SoundId id) const {
    for (auto shelf = _shelves.rbegin(); shelf != _shelves.rend(); ++shelf)
        for (SoundSource& source : (*shelf)->sources)
            if (source.id == id) return &source;
    return nullptr;
}

std::vector<SoundSource*> SoundLibrary::sources() const {
    std::vector<SoundSource*> all;
    for (const auto& shelf : _shelves)
        for (SoundSource& source : shelf->sources) all.push_back(&source);
    return all;
}

const SoundVoice* SoundLibrary::findVoice(const SoundBank& preferred, const std::string& name) const {
    if (const auto own = preferred.voices.find(name); own != preferred.voices.end()) return &own->second;
    for (const auto& shelf : _shelves)
        if (const auto other = shelf->bank.voices.find(name); other != shelf->bank.voices.end()) return &other->second;
    return nullptr;
}

std::vector<SoundPerformance::Part> SoundLibrary::parts(const SoundSource& source, const SoundScore& score) const {
    std::vector<SoundPerformance::Part> parts;
    for (SoundTrack& track : score.tracks()) {
        const SoundVoice* found = findVoice(*source.bank, track.part.voice);
        if (!found) logError("{}: there is no voice '{}'", source.id.path(), track.part.voice);
        SoundVoice voice = found ? *found : SoundVoice();  // a plain tone takes the place of a missing voice
        voice.volume *= track.part.volume * score.volume;
        voice.pan = clamp(voice.pan + track.part.pan, -1.f, 1.f);
        voice.reverb *= track.part.reverb;
        voice.echo *= track.part.echo;
        parts.push_back({std::move(voice), std::move(track.notes)});
    }
    return parts;
}

SoundPerformance SoundLibrary::perform(const SoundSource& source, int sound) const {
    const SoundScore& score = source.design->sounds[size_t(sound)];
    return {score, parts(source, score)};
}

SoundPerformance SoundLibrary::flow(const SoundSource& source, int sound, double from) const {
    const SoundScore& score = source.design->sounds[size_t(sound)];
    return {score, parts(source, score), from};
}

void SoundLibrary::makeRoom(double now) {
    static constexpr double memory = 60;  // seconds
    for (SoundSource* source : sources()) {
        if (now - source->lastStart <= memory) continue;
        for (std::shared_ptr<SoundSample>& sample : source->samples)
            if (sample.use_count() == 1) sample.reset();
    }
}

std::shared_ptr<SoundSample> SoundLibrary::sample(SoundSource& source, int sound, double from) {
    static constexpr float longest = 6;  // seconds; longer loops are never whole in memory
    std::shared_ptr<SoundSample>& kept = source.samples[size_t(sound)];
    if (kept) return kept;
    const SoundScore& score = source.design->sounds[size_t(sound)];
    const bool flows = score.loop && score.seconds() > longest;
    auto performance = std::make_unique<SoundPerformance>(flows ? flow(source, sound, from) : perform(source, sound));
    const std::shared_ptr<SoundSample> sample = performance->sample();
    if (!flows) {
        makeRoom(source.lastStart);
        kept = sample;
    }
    if (_workshop) _workshop->add(std::move(performance));
    return sample;
}

float SoundLibrary::seconds(const SoundSource& source) const {
    float longest = 0;
    for (const SoundScore& score : source.design->sounds)
        longest = std::max(longest, SoundPerformance::seconds(score, parts(source, score)));
    return longest;
}
