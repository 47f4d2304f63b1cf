#include "engine/sound/score.h"

#include <algorithm>
#include <iterator>
#include <sstream>

// These limits keep a typo in a file from using up the memory.
static constexpr float longestSound = 300;
static constexpr size_t mostTrackNotes = 50'000;

std::vector<std::string> SoundScore::patternNames() const {
    std::string words = order;
    for (char& letter : words)
        if (letter == '+' || letter == '*') letter = ' ';
    std::istringstream stream(words);
    return {std::istream_iterator<std::string>(stream), {}};
}

std::vector<SoundScore::Section> SoundScore::sections() const {
    std::vector<Section> sections;
    if (notes.bars > 0) sections.push_back({{&notes}, notes.bars});
    std::istringstream stream(order);
    for (std::string names; stream >> names;) {
        Section& section = sections.emplace_back();
        section.isEntrance = names.front() == '*';
        std::istringstream together(names.substr(section.isEntrance));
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
    for (const Section& section : sections()) bars += section.bars;
    return std::min(float(bars) * barSeconds(), longestSound);
}

std::vector<float> SoundScore::entrances() const {
    std::vector<float> entrances;
    int bars = 0;
    for (const Section& section : sections()) {
        if (section.isEntrance) entrances.push_back(secondsAt(float(bars)));
        bars += section.bars;
    }
    return entrances;
}

// Converts a position in the score from bars to seconds. Swing delays the notes between two beats: with a swing of 1,
// the middle of a beat moves to two thirds of its length.
float SoundScore::secondsAt(float bars) const {
    const float at = bars * beats, beat = float(int(at)), share = at - beat, middle = 0.5f + swing / 6;
    const float swung = share < 0.5f ? share * 2 * middle : 1 - (1 - share) * 2 * (1 - middle);
    return (beat + swung) / beats * barSeconds();
}

// Adds a line of notes to a track, and repeats it until the end of the section.
void SoundScore::add(const SoundPattern::Line& line, int firstBar, int bars, ScoreTrack& track) const {
    for (int from = 0; line.bars > 0 && from < bars; from += line.bars) {
        for (const SoundNote& note : line.notes) {
            const float bar = note.start + float(from), start = secondsAt(bar + float(firstBar));
            if (bar >= float(bars) || start >= longestSound || track.notes.size() == mostTrackNotes) return;
            const float over = secondsAt(bar + float(firstBar) + note.length);
            track.notes.push_back({start, over - start, note.pitch, note.strength});
        }
    }
}

static void strum(ScoreTrack& track) {
    float chord = -1, late = 0;
    for (SoundNote& note : track.notes) {
        late = note.start == chord ? late + track.part.strum : 0;
        chord = note.start;
        note.start += late;
    }
}

// Makes each note a little later and softer at random, because human players are not exact. Notes that start at exactly
// the same time would also add up to a loud peak.
static void humaniseTrack(ScoreTrack& track, float amount, uint32_t seed) {
    const auto random = [&] {
        seed ^= seed << 13, seed ^= seed >> 17, seed ^= seed << 5;
        return float(seed) * 0x1p-32f;
    };
    for (SoundNote& note : track.notes) {
        note.start += amount * 0.012f * random();
        note.strength *= 1 - amount * 0.25f * random();
    }
}

std::vector<ScoreTrack> SoundScore::tracks() const {
    std::map<std::string, ScoreTrack> tracks;
    int firstBar = 0;
    for (const Section& section : sections()) {
        for (const SoundPattern* pattern : section.patterns) {
            for (const SoundPattern::Line& line : pattern->lines) {
                add(line, firstBar, section.bars, tracks[line.part]);
            }
        }
        firstBar += section.bars;
    }
    std::vector<ScoreTrack> all;
    for (auto& [name, track] : tracks) {
        const auto part = parts.find(name);
        if (part != parts.end()) track.part = part->second;
        if (track.part.instrument.empty()) track.part.instrument = name;
        strum(track);
        if (humanise > 0) humaniseTrack(track, humanise, (uint32_t(all.size()) + 1) * 2654435761u);
        std::sort(track.notes.begin(), track.notes.end(), [](auto& a, auto& b) { return a.start < b.start; });
        all.push_back(std::move(track));
    }
    return all;
}
