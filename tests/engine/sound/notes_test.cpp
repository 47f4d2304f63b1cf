/*
 * Reads the text notation for notes and checks the resulting times, pitches and error messages,
 * then a whole score made of patterns. shown() turns notes into short text, so that a table can
 * list what is expected and a failure is easy to read.
 */
#include "engine/sound/notes.h"

#include <gtest/gtest.h>

#include "engine/sound/score.h"

// Writes start+length and pitch, then "!" for a strong note or "?" for a weak one, as in
// "0.250+0.500 0?".
static std::string shown(const std::vector<SoundNote>& notes) {
    std::string text;
    for (const SoundNote& note : notes)
        text += format("{}{:.3f}+{:.3f} {}{}", text.empty() ? "" : ", ", note.start, note.length, note.pitch,
                       note.strength > 1   ? "!"
                       : note.strength < 1 ? "?"
                                           : "");
    return text;
}

TEST(SoundNotes, StandWhereTheyAreWritten) {
    // Times are in bars, and the words of a bar share it equally. In "c4+e+g - | - ." each word
    // lasts half a bar and "-" prolongs the chord, even over the bar line, to 1.5 bars. A note
    // without an octave takes that of the one before: after c5, e is 76.
    const struct {
        const char* text;
        int bars;
        const char* notes;
    } cases[] = {
        {"c4", 1, "0.000+1.000 60"},
        {"c5 e . g4", 1, "0.000+0.250 72, 0.250+0.250 76, 0.750+0.250 67"},
        {"f#4 bb | b", 2, "0.000+0.500 66, 0.500+0.500 70, 1.000+1.000 71"},
        {"c4+e+g - | - .", 2, "0.000+1.500 60, 0.000+1.500 64, 0.000+1.500 67"},
        {"[c4 d] [e [f g]]", 1, "0.000+0.250 60, 0.250+0.250 62, 0.500+0.250 64, 0.750+0.125 65, 0.875+0.125 67"},
        {"x! x? - .", 1, "0.000+0.250 0!, 0.250+0.500 0?"},
        {". | - | ", 2, ""},
    };
    for (const auto& each : cases) {
        std::vector<SoundNote> notes;
        std::string error;
        EXPECT_EQ(readNotes(each.text, notes, error), each.bars) << each.text << ": " << error;
        EXPECT_EQ(shown(notes), each.notes) << each.text;
    }
}

TEST(SoundNotes, AWrongOneIsNamed) {
    const struct {
        const char *text, *error;
    } cases[] = {
        {"c4 h4", "'h4' is no note"},    {"c4 | e44", "'e44' is no note"},       {"c4+", "'' is no note"},
        {"[c4", "'[c4' has no closing"}, {"[[[[[c]]]]]", "'[c]' lies too deep"}, {"c4]", "'c4]' is no note"},
    };
    for (const auto& each : cases) {
        std::vector<SoundNote> notes;
        std::string error;
        // Zero bars mean failure, so the text ". | - | " above still counts two, though it has no
        // notes.
        EXPECT_EQ(readNotes(each.text, notes, error), 0) << each.text;
        // Only the beginning is compared, so the message may go on after the part listed.
        EXPECT_EQ(error.substr(0, std::string(each.error).size()), each.error);
    }
}

TEST(SoundNotes, PatternsPlayInOrderAndTogether) {
    SoundScore score;
    ASSERT_TRUE(fromJson(score, R"({"tempo": 60, "beats": 2, "swing": 1,
        "parts": {"strings": {"instrument": "ukulele", "strum": 0.25}},
        "patterns": {"a": {"bell": "c4 . d ."}, "b": {"strings": "c4+e | g", "drum": "x"}},
        "order": "a *b+a"})",
                         {"score"}));
    // Two beats at tempo 60 make a bar of 2 seconds. Pattern a takes one bar, then b with a takes
    // the two bars of b: 2 + 4 = 6.
    EXPECT_EQ(score.seconds(), 6);
    // The asterisk in the order marks an entrance, here after the first bar.
    EXPECT_EQ(score.entrances(), std::vector{2.f});
    std::string played;
    for (const ScoreTrack& track : score.tracks()) {
        played += track.part.instrument + ":";
        for (const SoundNote& note : track.notes) played += format(" {:.2f}", note.start);
        played += "\n";
    }
    // In the second step, a and the drum are one bar long and repeat to fill the two bars of b,
    // hence the bell at 4 and 5 and the drum at 4. The strum delays the second note of the chord
    // to 2.25, and the part "strings" appears under its instrument.
    EXPECT_EQ(played, "bell: 0.00 1.00 2.00 3.00 4.00 5.00\ndrum: 2.00 4.00\nukulele: 2.00 2.25 4.00\n");
}
