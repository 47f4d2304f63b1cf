#include "engine/sound/score.h"

#include <algorithm>
#include <iterator>
#include <sstream>

// Limits that keep a slip of the pen from filling the memory.
static constexpr float longestSound = 300;
static constexpr size_t mostNotes = 50'000;

std::vector<std::string> SoundScore::patternNames() const {
    std::istringstream words(order);
    return {std::istream_iterator<std::string>(words), {}};
}

std::vector<const SoundPattern*> SoundScore::played() const {
    std::vector<const SoundPattern*> all;
    if (notes.bars > 0) all.push_back(&notes);
    for (const std::string& name : patternNames())
        if (const auto pattern = patterns.find(name); pattern != patterns.end()) all.push_back(&pattern->second);
    return all;
}

float SoundScore::seconds() const {
    int bars = 0;
    for (const SoundPattern* pattern : played())
        bars += pattern->bars;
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
    for (const SoundPattern* pattern : played()) {
        for (const SoundPattern::Line& line : pattern->lines) {
            SoundTrack& track = tracks[line.part];
            for (int from = 0; line.bars > 0 && from < pattern->bars; from += line.bars)
                for (const SoundNote& note : line.notes) {
                    const float start = note.start + float(from), seconds = toSeconds(start + float(firstBar));
                    if (start >= float(pattern->bars) || seconds >= end || track.notes.size() == mostNotes) break;
                    const float over = toSeconds(start + float(firstBar) + note.length);
                    track.notes.push_back({seconds, over - seconds, note.pitch, note.strength});
                }
        }
        firstBar += pattern->bars;
    }
    std::vector<SoundTrack> all;
    for (auto& [name, track] : tracks) {
        const auto part = parts.find(name);
        if (part != parts.end()) track.part = part->second;
        if (track.part.voice.empty()) track.part.voice = name;
        std::sort(track.notes.begin(), track.notes.end(), [](auto& a, auto& b) { return a.start < b.start; });
        all.push_back(std::move(track));
    }
    return all;
}
