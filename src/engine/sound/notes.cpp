#include "engine/sound/notes.h"

#include "engine/base/format.h"

static constexpr float strong = 1.3f, soft = 0.6f;
static constexpr size_t mostNotes = 20'000;
static constexpr int deepestGroup = 4;
static constexpr std::string_view blanks = " \t\n";

namespace {

class NoteReader {
public:
    NoteReader(std::string_view text, std::vector<SoundNote>& notes, std::string& error)
        : _rest(text.substr(0, text.find_last_not_of(blanks) + 1)), _notes(notes), _error(error) {}

    int bars() {
        int bar = 0;
        do {
            steps(takeUntilBar(), float(bar++), 1, 0);
        } while (_error.empty() && !_rest.empty());
        return _error.empty() ? bar : 0;
    }

private:
    std::string_view takeUntilBar() {
        const size_t end = _rest.find('|');
        const std::string_view bar = _rest.substr(0, end);
        _rest.remove_prefix(end == std::string_view::npos ? _rest.size() : end + 1);
        return bar;
    }

    // Removes the next word or bracketed group from the text and returns it.
    std::string_view takeStep(std::string_view& text) {
        const size_t from = text.find_first_not_of(blanks);
        if (from == std::string_view::npos) return text = {};
        size_t end = from;
        for (int depth = 0; end < text.size() && (depth > 0 || blanks.find(text[end]) == blanks.npos); ++end)
            depth += text[end] == '[' ? 1 : text[end] == ']' ? -1 : 0;
        const std::string_view step = text.substr(from, end - from);
        text.remove_prefix(end);
        return step;
    }

    // Reads the steps of a bar or a group. The steps divide its length evenly.
    void steps(std::string_view text, float start, float length, int depth) {
        int count = 0;
        for (std::string_view rest = text; !takeStep(rest).empty();) ++count;
        for (int i = 0; i < count && _error.empty(); ++i)
            step(takeStep(text), start + length * float(i) / float(count), length / float(count), depth);
    }

    void step(std::string_view text, float start, float length, int depth) {
        if (text.front() == '[') {
            if (text.back() != ']' || text.size() < 2) return fail(text, "has no closing bracket");
            if (depth == deepestGroup) return fail(text, "lies too deep in other groups");
            return steps(text.substr(1, text.size() - 2), start, length, depth + 1);
        }
        if (text == "-") {
            for (size_t i = _notes.size() - _together; i < _notes.size(); ++i) _notes[i].length += length;
            return;
        }
        _together = 0;
        if (text == ".") return;
        size_t end;
        do {
            end = text.find('+');
            note(text.substr(0, end), start, length);
            text.remove_prefix(std::min(end, text.size() - 1) + 1);
        } while (end != text.npos && _error.empty());
    }

    void note(std::string_view text, float start, float length) {
        static constexpr int semitones[] = {9, 11, 0, 2, 4, 5, 7};  // semitones above C for the notes A to G
        const std::string_view whole = text;
        const auto take = [&](char wanted) {
            const bool found = !text.empty() && text.front() == wanted;
            if (found) text.remove_prefix(1);
            return found;
        };
        SoundNote note{start, length};
        if (!take('x')) {
            if (text.empty() || text.front() < 'a' || text.front() > 'g') return fail(whole, "is no note");
            note.pitch = float(semitones[text.front() - 'a']);
            text.remove_prefix(1);
            if (take('#'))
                note.pitch += 1;
            else if (take('b'))
                note.pitch -= 1;
            if (!text.empty() && text.front() >= '0' && text.front() <= '9') {
                _octave = text.front() - '0';
                text.remove_prefix(1);
            }
            note.pitch += 12 * float(_octave + 1);
        }
        if (take('!'))
            note.strength = strong;
        else if (take('?'))
            note.strength = soft;
        if (!text.empty()) return fail(whole, "is no note");
        if (_notes.size() == mostNotes) return fail(whole, "is one note too many");
        _notes.push_back(note);
        ++_together;
    }

    void fail(std::string_view text, std::string_view why) { _error = format("'{}' {}", text, why); }

    std::string_view _rest;
    std::vector<SoundNote>& _notes;
    std::string& _error;
    int _octave = 4;
    size_t _together = 0;  // how many notes a "-" would extend: 0 after a rest, several after a chord
};

}  // namespace

int readNotes(std::string_view text, std::vector<SoundNote>& notes, std::string& error) {
    error.clear();
    return NoteReader(text, notes, error).bars();
}

void JsonConverter<SoundPattern>::write(const SoundPattern& pattern, Json& json) {
    json = Json::object();
    for (const SoundPattern::Line& line : pattern.lines) json.set(line.part, line.text);
}

bool JsonConverter<SoundPattern>::read(SoundPattern& pattern, const Json& json, FieldReader& reader) {
    pattern = {};
    for (const auto& [part, text] : json.members()) {
        SoundPattern::Line line{part, text.asText(), 0, {}};
        std::string error;
        line.bars = readNotes(line.text, line.notes, error);
        if (line.bars == 0) reader.error(text, format("{}: {}", part, error));
        pattern.bars = std::max(pattern.bars, line.bars);
        pattern.lines.push_back(std::move(line));
    }
    return pattern.bars > 0;
}
