#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/content.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/sound/library.h"
#include "log_recorder.h"

// Nobody needs to listen to find a sound that is broken, too loud, too soft, or that clicks.

namespace {

// Loudness as the ear weighs it (ITU-R BS.1770), in LUFS.
class Loudness {
public:
    explicit Loudness(const std::vector<float>& stereo) {
        Filter shelf[2], high[2];
        double sum = 0;
        for (size_t i = 0; i < stereo.size(); ++i) {
            const double value =
                high[i % 2].pass(shelf[i % 2].pass(stereo[i], {1.53512485958697, -2.69169618940638, 1.19839281085285,
                                                               -1.69065929318241, 0.73248077421585}),
                                 {1, -2, 1, -1.99004745483398, 0.99007225036621});
            sum += value * value;
            if ((i + 1) % 9600) continue;
            _tenths.push_back(sum / 4800);
            sum = 0;
        }
        _tenths.push_back(sum / 4800);
    }
    // Of the loudest 0.4 seconds.
    double highest() const {
        double highest = 0;
        for (size_t i = 0; i < _tenths.size(); ++i) highest = std::max(highest, window(i));
        return decibel(highest);
    }
    // Of the whole piece without its pauses.
    double whole() const {
        const double gate = decibel(mean(-70)) - 10;
        return decibel(mean(gate));
    }

private:
    struct Filter {
        double a = 0, b = 0;
        double pass(double in, const double (&c)[5]) {
            const double out = in * c[0] + a;
            a = in * c[1] - out * c[3] + b;
            b = in * c[2] - out * c[4];
            return out;
        }
    };
    static double decibel(double power) { return -0.691 + 10 * std::log10(power + 1e-12); }
    double window(size_t from) const {
        double sum = 0;
        for (size_t i = from; i < std::min(from + 4, _tenths.size()); ++i) sum += _tenths[i] / 4;
        return sum;
    }
    double mean(double gate) const {
        double sum = 0, count = 0;
        for (size_t i = 0; i + 4 <= _tenths.size(); ++i)
            if (decibel(window(i)) > gate) sum += window(i), ++count;
        return sum / std::max(count, 1.0);
    }
    std::vector<double> _tenths;
};

// All banks of content/sounds.
class AllSounds : public SoundLibrary {
public:
    AllSounds() : SoundLibrary(nullptr) {
        for (const std::string& path : ContentFiles::all(".json")) {
            const size_t place = path.rfind("/sounds/");
            Json json;
            if (place == path.npos) continue;
            const std::string address = path.substr(place + 1, path.size() - place - 6);
            if (ContentFiles::readJson(address, json)) add(address, json);
        }
    }
};

void findEvents(const Json& json, const SoundLibrary& sounds) {
    if (json.asText().starts_with("event:/"))
        EXPECT_TRUE(sounds.find(SoundId(json.asText())))
            << ContentFiles::nameOf(json.file()) << ":" << json.line() << ": there is no " << json.asText();
    for (const Json& item : json.items()) findEvents(item, sounds);
    for (const Json::Member& member : json.members()) findEvents(member.value, sounds);
}

}  // namespace

TEST(SoundContent, IsCleanAndOfEvenLoudness) {
    LogRecorder log;
    Game game;
    const AllSounds sounds;
    for (const SoundSource* source : sounds.sources()) {
        for (size_t i = 0; i < source->design->sounds.size(); ++i) {
            SCOPED_TRACE(format("{}, sound {}", source->id.path(), i + 1));
            SoundPerformance performance = sounds.perform(*source, int(i));
            while (!performance.ended()) performance.playOn();
            const SoundSample& sample = *performance.sample();
            std::vector<float> stereo;
            double sum = 0;
            float highest = 0;
            for (const int16_t* at = sample.at(0); at != sample.at(sample.frames); ++at) {
                stereo.push_back(float(*at) * SoundSample::unit * source->design->volume);
                highest = std::max(highest, std::fabs(stereo.back()));
                sum += stereo.back();
            }
            EXPECT_LT(highest, 0.95) << "too high a peak";
            EXPECT_LT(std::fabs(sum / double(stereo.size())), 1e-3) << "an offset";
            EXPECT_LT(std::fabs(stereo.front()), 1e-3) << "begins with a click";
            EXPECT_LT(std::fabs(stereo.back()), 1e-3) << "ends with a click";

            const Loudness loudness(stereo);
            const bool isMusic = source->design->bus == "bus:/Music";
            const double lufs = isMusic ? loudness.whole() : loudness.highest();
            EXPECT_GT(lufs, isMusic ? -20 : -30) << "too soft";
            EXPECT_LT(lufs, isMusic ? -16 : -11) << "too loud";
        }
    }
    EXPECT_EQ(log.text(), "");
}

TEST(SoundContent, EveryEventThatContentNamesExists) {
    Game game;
    const AllSounds sounds;
    const size_t folder = ContentFiles::folder().size() + 1;
    for (const std::string& path : ContentFiles::all(".json")) {
        Json json;
        if (ContentFiles::readJson(path.substr(folder, path.size() - folder - 5), json)) findEvents(json, sounds);
    }
}
