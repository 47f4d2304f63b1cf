#include "engine/sound/score.h"

#include <algorithm>
#include <iterator>
#include <sstream>

// Limits that keep a slip of the pen from filling the memory.
static constexpr float longestSound = 300;
static constexpr size_t mostNotes = 50'000;

std::vector<std::string> SoundScore::patternNames() const {
    std::string words = order;
    std::replace(words.begin(), words.end(), '+', ' ');
    std::istringstream stream(words);
    return {std::istream_iterator<std::string>(stream), {}};
}

std::vector<SoundScore::Section> SoundScore::sections() const {
    std::vector<Section> sections;
    if (notes.bars > 0) sections.push_back({{&notes}, notes.bars});
    std::istringstream stream(order);
    for (std::string names; stream >> names;) {
        Section& section = sections.emplace_back();
        std::istringstream together(names);
        for (std::string name; std::getline(together, name, '+');) {
            const auto pattern = patterns.find(name);
            if (pattern == patterns.end()) continue;
            section.patterns.push_back(&pattern->second);
            section.bars = std::max(section.bars, pattern->second.bars);
        }
    }
    return sections;
}

float SoundScore::seconds() const {
    int bars = 0;
    for (const Section& section : sections())
        bars += section.bars;
    return std::min(float(bars) * barSeconds(), longestSound);
}

std::vector<SoundTrack> SoundScore::tracks() const {
    // Swing delays what falls between two beats: their middle moves towards the last third.
    const float middle = 0.5f + swing / 6, end = seconds();
    const auto toSeconds = [&](float bars) {
        const float at = bars * beats, beat = float(int(at)), share = at - beat;
        const float swung = share < 0.5f ? share * 2 * middle : 1 - (1 - share) * 2 * (1 - middle);
        return (beat + swung) / beats * barSeconds();
    };

    std::map<std::string, SoundTrack> tracks;
    int firstBar = 0;
    const auto play = [&](const SoundPattern::Line& line, int bars) {
        SoundTrack& track = tracks[line.part];
        for (int from = 0; line.bars > 0 && from < bars; from += line.bars)
            for (const SoundNote& note : line.notes) {
                const float start = note.start + float(from), seconds = toSeconds(start + float(firstBar));
                if (start >= float(bars) || seconds >= end || track.notes.size() == mostNotes) return;
                const float over = toSeconds(start + float(firstBar) + note.length);
                track.notes.push_back({seconds, over - seconds, note.pitch, note.strength});
            }
    };
    for (const Section& section : sections()) {
        for (const SoundPattern* pattern : section.patterns)
            for (const SoundPattern::Line& line : pattern->lines)
                play(line, section.bars);
        firstBar += section.bars;
    }
    std::vector<SoundTrack> all;
    for (auto& [name, track] : tracks) {
        const auto part = parts.find(name);
        if (part != parts.end()) track.part = part->second;
        if (track.part.voice.empty()) track.part.voice = name;
        float chord = -1, late = 0;
        for (SoundNote& note : track.notes) {
            late = note.start == chord ? late + track.part.strum : 0;
            chord = note.start;
            note.start += late;
        }
        std::sort(track.notes.begin(), track.notes.end(), [](auto& a, auto& b) { return a.start < b.start; });
        all.push_back(std::move(track));
    }
    return all;
}
