/*
 * Loads the sound banks of the real content into a library and checks them without playing
 * anything aloud. One test renders each sound to its end and measures the samples; the others work
 * on the data, comparing note pitches, the conditions of sound variants and the event names found
 * in content. Each test creates a Game and then its own AllSounds, so nothing is shared between
 * them. Most checks use EXPECT within loops, so that one run lists many faults with the event they
 * belong to.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/base/game.h"
#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/sound/library.h"
#include "engine/sound/loudness_meter.h"
#include "support/log_recorder.h"

// Finds sounds that are broken, too loud, too quiet or that click, so that nobody has to listen to all of them.

namespace {

// Loads all sound banks in content/sounds.
class AllSounds : public SoundLibrary {
public:
    AllSounds() : SoundLibrary(nullptr) {
        for (const std::string& address : ContentFiles::addresses("sounds/")) {
            Json json;
            if (ContentFiles::readJson(address, json)) add(address, json);
        }
    }
};

// Goes down through lists and objects alike, but looks only at values: an event that is the key of
// a member, as in a sound bank, is not looked up.
void findEvents(const Json& json, const SoundLibrary& sounds) {
    if (json.asText().starts_with("event:/"))
        EXPECT_TRUE(sounds.find(SoundId(json.asText())))
            << ContentFiles::locationOf(json) << ": there is no " << json.asText();
    for (const Json& item : json.items()) findEvents(item, sounds);
    for (const Json::Member& member : json.members()) findEvents(member.value, sounds);
}

}  // namespace

TEST(SoundContent, IsCleanAndOfEvenLoudness) {
    // Set up before the library, so that messages from loading the banks are recorded too and the
    // last line of the test can demand an empty log.
    LogRecorder log;
    Game game;
    const AllSounds sounds;
    for (const LoadedSoundEvent* event : sounds.loadedEvents()) {
        for (size_t i = 0; i < event->settings->sounds.size(); ++i) {
            // Counts from one in the message, while the index i starts at zero.
            SCOPED_TRACE(format("{}, sound {}", event->id.path(), i + 1));
            ScoreSynth synth = sounds.makeSynth(*event, int(i));
            while (!synth.ended()) synth.render();
            const SoundSample& sample = *synth.sample();
            std::vector<float> stereo;
            double sum = 0;
            float highest = 0;
            // The samples of both channels lie in one row, so this visits left and right in turn
            // and the peak and the mean cover both.
            for (const int16_t* at = sample.at(0); at != sample.at(sample.frames); ++at) {
                // The volume of the event is part of what is heard, so the limits apply to the
                // sample after scaling by it.
                stereo.push_back(float(*at) * SoundSample::unit * event->settings->volume);
                highest = std::max(highest, std::fabs(stereo.back()));
                sum += stereo.back();
            }
            EXPECT_LT(highest, 0.95) << "too high a peak";
            // A wave that swings evenly around zero has a mean near zero. The signed values are
            // summed for this, not their sizes.
            EXPECT_LT(std::fabs(sum / double(stereo.size())), 1e-3) << "an offset";
            EXPECT_LT(std::fabs(stereo.front()), 1e-3) << "begins with a click";
            EXPECT_LT(std::fabs(stereo.back()), 1e-3) << "ends with a click";

            const LoudnessMeter loudness(stereo);
            const bool isMusic = event->settings->bus == "bus:/Music";
            // Music is judged by its loudness over the whole piece, and other sounds by their
            // loudest moment, since a short effect would hardly register as an average over time.
            const double lufs = isMusic ? loudness.integrated() : loudness.maxMomentary();
            // Music has to stay within 4 LUFS, from -20 to -16, so that tunes match each other.
            // Anything on another bus may lie between -30 and -11.
            EXPECT_GT(lufs, isMusic ? -20 : -30) << "too soft";
            EXPECT_LT(lufs, isMusic ? -16 : -11) << "too loud";
        }
    }
    EXPECT_EQ(log.text(), "");
}

// Checks the pitches that parameters and series can produce. Effects with a strong random variation are skipped,
// because they have no clear pitch.
TEST(SoundContent, EffectsAreInTheKeyOfTheMusicAndNotShrill) {
    static constexpr float highest = 101;  // F7
    Game game;
    const AllSounds sounds;
    for (const LoadedSoundEvent* event : sounds.loadedEvents()) {
        const SoundEventSettings& settings = *event->settings;
        if (settings.bus != "bus:/SFX" || settings.varyPitch > 0.3f) continue;
        for (int parameter = 0; parameter < 14; ++parameter) {
            float moved = 0;
            // All followed parameters get the same value at once, and their shifts add up.
            for (const auto& [name, curves] : settings.follow) moved += curves.pitch.at(float(parameter));
            // An event without a series still needs one pass with a shift of 0, or its notes would
            // not be checked at all.
            for (float pitch : settings.pitches.empty() ? std::vector{0.f} : settings.pitches) {
                for (const SoundScore& sound : settings.sounds) {
                    for (const ScoreTrack& track : sound.tracks()) {
                        for (const SoundNote& note : track.notes) {
                            // Unpitched notes, written as "x", have pitch 0 and belong to no key.
                            if (note.pitch == 0) continue;
                            const float heard = note.pitch + pitch + moved;
                            // The twelve characters stand for the semitones from C, with an "x"
                            // for those of C major. A pitch of 72 gives 72 % 12 = 0, which is C
                            // and fits; 66 gives 6, F sharp, and does not.
                            const bool isInKey = std::string_view("x.x.xx.x.x.x")[size_t(heard) % 12] == 'x';
                            // The index above drops any fraction, so 60.5 would pass as 60. The
                            // comparison with floor() catches such pitches between two keys.
                            EXPECT_TRUE(isInKey && heard == std::floor(heard) && heard <= highest)
                                << event->id.path() << ", " << track.part.instrument << ": " << note.pitch << " as "
                                << heard << " when its parameter is " << parameter;
                        }
                    }
                }
            }
        }
    }
}

// The music needs a tune for every combination of place and event, or it would be silent there. A place may have
// several tunes.
TEST(SoundContent, EveryPlaceHasItsTunes) {
    Game game;
    const AllSounds sounds;
    const LoadedSoundEvent& music = *sounds.find("event:/Music/Quarry");
    const auto& parameters = sounds.findBank("sounds/common")->parameters;
    for (const std::string& place : parameters.at("MusicPlace").labels) {
        for (const std::string& event : parameters.at("GlobalLTEState").labels) {
            const auto fits = [&](const SoundVariant& tune) {
                // A tune fits if each of its conditions accepts the current pair; one without
                // conditions fits everywhere. Conditions on anything but MusicPlace are compared
                // with the event.
                return std::ranges::all_of(tune.when, [&](const auto& each) {
                    return std::ranges::count(each.second.labels, each.first == "MusicPlace" ? place : event) > 0;
                });
            };
            EXPECT_TRUE(std::ranges::any_of(music.settings->sounds, fits))
                << "sounds/music.json has no tune for " << place << ", " << event;
        }
    }
}

// A sound event that depends on a parameter with labels must have a sound for each label. For example, each
// limited-time event needs an ambience.
TEST(SoundContent, WhoeverAsksForALabelKnowsAllOfThem) {
    Game game;
    const AllSounds sounds;
    for (const auto& [name, parameter] : sounds.findBank("sounds/common")->parameters) {
        for (const LoadedSoundEvent* event : sounds.loadedEvents()) {
            if (!event->settings->uses(name)) continue;
            for (const std::string& label : parameter.labels) {
                EXPECT_TRUE(std::ranges::any_of(event->settings->sounds,
                                                [&](const SoundVariant& sound) {
                                                    const auto condition = sound.when.find(name);
                                                    // A sound that sets no condition on this parameter
                                                    // plays for any label. Parameters are checked one at
                                                    // a time, so conditions on other ones are not
                                                    // considered here.
                                                    return condition == sound.when.end() ||
                                                           std::ranges::count(condition->second.labels, label) > 0;
                                                }))
                    << event->id.path() << " is silent when " << name << " is " << label;
            }
        }
    }
}

TEST(SoundContent, EveryEventThatContentNamesExists) {
    Game game;
    const AllSounds sounds;
    // Without a folder, this goes beyond the sound banks to the rest of the content, where events
    // are named. Files that cannot be read are passed over.
    for (const std::string& address : ContentFiles::addresses()) {
        Json json;
        if (ContentFiles::readJson(address, json)) findEvents(json, sounds);
    }
}
