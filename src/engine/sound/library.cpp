#include "engine/sound/library.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/sound/performance.h"
#include "engine/sound/workshop.h"

const SoundBank* SoundLibrary::add(std::string_view name, std::string_view text) {
    auto shelf = std::make_unique<Shelf>();
    if (!readBank(name, text, shelf->bank)) return nullptr;
    for (const SoundDesign& design : shelf->bank.events) {
        SoundSource& source = shelf->sources.emplace_back(SoundSource{&design, &shelf->bank, design.path, {}});
        source.samples.resize(design.choices.size());
    }
    return &_shelves.emplace_back(std::move(shelf))->bank;
}

const SoundBank* SoundLibrary::find(std::string_view bank) const {
    for (const auto& shelf : _shelves)
        if (shelf->bank.name == bank) return &shelf->bank;
    return nullptr;
}

void SoundLibrary::remove(const SoundBank* bank) {
    std::erase_if(_shelves, [&](const auto& shelf) { return &shelf->bank == bank; });
}

// The bank loaded last comes first, so that it may replace another one's events while it is there.
SoundSource* SoundLibrary::find(SoundId id) const {
    for (auto shelf = _shelves.rbegin(); shelf != _shelves.rend(); ++shelf)
        for (SoundSource& source : (*shelf)->sources)
            if (source.id == id) return &source;
    return nullptr;
}

std::vector<SoundSource*> SoundLibrary::sources() const {
    std::vector<SoundSource*> all;
    for (const auto& shelf : _shelves)
        for (SoundSource& source : shelf->sources)
            all.push_back(&source);
    return all;
}

// A track's voice stands in its own bank or in any other.
std::vector<SoundVoice> SoundLibrary::voices(const SoundSource& source, const SoundScore& score) const {
    std::vector<SoundVoice> voices;
    for (const SoundTrack& track : score.tracks) {
        const SoundVoice* found = nullptr;
        const auto look = [&](const SoundBank& bank) {
            for (const SoundVoice& voice : bank.voices)
                if (!found && voice.name == track.voice) found = &voice;
        };
        look(*source.bank);
        for (const auto& shelf : _shelves)
            look(shelf->bank);
        if (!found)
            logError("{}:{}: {}: there is no voice '{}'", source.bank->name, track.line, source.design->path, track.voice);
        voices.push_back(found ? *found : SoundVoice());  // a plain tone stands in
    }
    return voices;
}

const std::shared_ptr<SoundSample>& SoundLibrary::sample(SoundSource& source, int choice) {
    std::shared_ptr<SoundSample>& sample = source.samples[size_t(choice)];
    if (!sample) {
        const SoundScore& score = source.design->choices[size_t(choice)].score;
        auto performance = std::make_unique<SoundPerformance>(score, voices(source, score));
        sample = performance->sample();
        if (_workshop) _workshop->add(std::move(performance));
    }
    return sample;
}

float SoundLibrary::seconds(const SoundSource& source) const {
    float longest = 0;
    for (const SoundChoice& choice : source.design->choices)
        longest = std::max(longest, SoundPerformance::seconds(choice.score, voices(source, choice.score)));
    return longest;
}
