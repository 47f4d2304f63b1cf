#include "engine/sound/score.h"

#include <algorithm>

#include "engine/format.h"
#include "engine/sound/fields.h"

// Limits that keep a slip of the pen from filling the memory.
static constexpr float longestSound = 300;
static constexpr size_t mostNotes = 50'000;

// Appends a pattern: one line of notes a voice, begun anew until the longest line is over. Returns its bars.
static int addPattern(const SoundFields& fields, const Json& lines, int firstBar, SoundScore& score) {
    if (!lines.isObject()) fields.mistake(lines, "notes must be written as { \"voice\": \"c4 e g\" }");
    struct Line {
        const Json::Member& written;
        std::vector<SoundNote> notes;
        int bars = 0;
    };
    std::vector<Line> read;
    int bars = 0;
    for (const Json::Member& member : lines.members()) {
        Line& line = read.emplace_back(Line{member, {}});
        std::string error;
        line.bars = readNotes(member.value.asText(), line.notes, error);
        if (line.bars == 0) fields.mistake(member.value, format("{}: {}", member.name, error));
        bars = std::max(bars, line.bars);
    }
    for (const Line& line : read) {
        auto track = std::find_if(score.tracks.begin(), score.tracks.end(),
                                  [&](const SoundTrack& t) { return t.voice == line.written.name; });
        if (track == score.tracks.end())
            track = score.tracks.insert(track, {line.written.name, line.written.value.line(), {}});
        for (int from = 0; line.bars > 0 && from < bars; from += line.bars) {
            if (track->notes.size() + line.notes.size() > mostNotes) {
                fields.mistake(line.written.value, format("{} plays more than {} notes", track->voice, mostNotes));
                break;
            }
            for (SoundNote note : line.notes) {
                if (note.start + float(from) >= float(bars)) break;
                note.start += float(firstBar + from);
                track->notes.push_back(note);
            }
        }
    }
    return bars;
}

static int addPatterns(SoundFields& fields, SoundScore& score) {
    const Json& patterns = fields.value("patterns");
    const Json& order = fields.value("order");
    std::vector<std::string_view> names;
    for (const Json::Member& pattern : patterns.members())
        names.push_back(pattern.name);
    int bars = 0;
    std::string_view rest = order.asText();
    while (!rest.empty()) {
        const size_t end = std::min(rest.find(' '), rest.size());
        const std::string_view name = rest.substr(0, end);
        rest.remove_prefix(std::min(end + 1, rest.size()));
        if (name.empty()) continue;
        if (const Json* pattern = patterns.find(name)) bars += addPattern(fields, *pattern, bars, score);
        else fields.mistake(order, format("there is no pattern '{}'{}", name, suggestion(name, names)));
    }
    return bars;
}

SoundScore readScore(SoundFields& fields) {
    SoundScore score;
    const float tempo = fields.number("tempo", 120, 20, 400), beats = fields.number("beats", 4, 1, 16);
    const float bar = fields.number("bar", 60 / tempo * beats, 0.01f, 60);
    const float swing = fields.number("swing", 0, 0, 1);
    score.loops = fields.flag("loop", score.loops);
    score.reverbSeconds = fields.number("reverbSeconds", score.reverbSeconds, 0.1f, 10);
    score.reverbTone = fields.number("reverbTone", score.reverbTone, 200, 20000);
    score.echoSeconds = fields.number("echoSeconds", score.echoSeconds, 0.01f, 2);
    score.echoRepeats = fields.number("echoRepeats", score.echoRepeats, 0, 0.9f);

    const Json& notes = fields.value("notes");
    const int bars = notes.isNull() ? addPatterns(fields, score) : addPattern(fields, notes, 0, score);
    if (bars == 0) fields.mistake(notes, "plays no notes");
    score.seconds = std::min(float(bars) * bar, longestSound);

    // Swing delays what falls between two beats: their middle moves towards the last third.
    const float middle = 0.5f + swing / 6;
    const auto toSeconds = [&](float bars) {
        const float at = bars * beats, beat = float(int(at)), part = at - beat;
        const float swung = part < 0.5f ? part * 2 * middle : 1 - (1 - part) * 2 * (1 - middle);
        return (beat + swung) / beats * bar;
    };
    for (SoundTrack& track : score.tracks) {
        for (SoundNote& note : track.notes) {
            const float end = toSeconds(note.start + note.length);
            note.start = toSeconds(note.start);
            note.length = end - note.start;
        }
        std::erase_if(track.notes, [&](const SoundNote& note) { return note.start >= score.seconds; });
    }
    return score;
}
