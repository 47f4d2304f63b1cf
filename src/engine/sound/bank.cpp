#include "engine/sound/bank.h"

#include <algorithm>

Json SoundCondition::toJson() const {
    if (labels.size() == 1) return labels[0];
    if (!labels.empty()) return ::toJson(labels);
    return ::toJson(std::vector<float>{low, high});
}

bool SoundCondition::fromJson(const Json& json) {
    labels.clear();
    if (json.isText()) labels.push_back(json.asText());
    for (const Json& label : json.items())
        if (label.isText()) labels.push_back(label.asText());
    if (!labels.empty()) return labels.size() == std::max<size_t>(json.size(), 1);
    low = float((json.isList() ? json[0] : json).asReal());
    high = float((json.isList() ? json[1] : json).asReal());
    return json.isNumber() || json.size() == 2;
}

Json SoundParameter::toJson() const { return labels.empty() ? Json(value) : ::toJson(labels); }

bool SoundParameter::fromJson(const Json& json) {
    value = float(json.asReal());
    labels.clear();
    for (const Json& label : json.items()) labels.push_back(label.asText());
    return json.isNumber() || !labels.empty();
}

bool SoundDesign::loops() const {
    return std::any_of(sounds.begin(), sounds.end(), [](const SoundChoice& sound) { return sound.loop; });
}

bool SoundDesign::uses(const std::string& parameter) const {
    return follow.contains(parameter) || std::any_of(sounds.begin(), sounds.end(), [&](const SoundChoice& sound) {
               return sound.when.contains(parameter);
           });
}

namespace {

// Limits the numbers of a record, so that none leads to noise, endless sounds or too much memory, and logs the wrong
// ones.
struct Limits {
    FieldReader& reader;
    const Json& record;
    const std::string& name;

    template <class T>
    const Limits& operator()(const char* field, T& value, T low, T high) const {
        if (value >= low && value <= high) return *this;
        error(record[field], format("'{}' must lie between {:g} and {:g}", field, double(low), double(high)));
        value = clamp(value, low, high);
        return *this;
    }
    void error(const Json& at, std::string_view text) const { reader.error(at, format("{}: {}", name, text)); }
};

void limit(SoundWave& wave, const Limits& limits) {
    limits("ratio", wave.ratio, 0.01f, 64.f)("volume", wave.volume, 0.f, 8.f);
    limits("fmRatio", wave.fmRatio, 0.01f, 64.f)("fmDepth", wave.fmDepth, 0.f, 20.f);
}

void limit(SoundVoice& voice, const Limits& limits) {
    limits("volume", voice.volume, 0.f, 8.f)("pan", voice.pan, -1.f, 1.f)("pitch", voice.pitch, 1.f, 127.f);
    limits("attack", voice.attack, 0.001f, 20.f)("decay", voice.decay, 0.005f, 20.f);
    limits("sustain", voice.sustain, 0.f, 1.f)("release", voice.release, 0.f, 20.f);
    limits("resonance", voice.resonance, 0.f, 1.f)("unison", voice.unison, 1, 8)("detune", voice.detune, 0.f, 12.f);
    limits("vibratoRate", voice.vibratoRate, 0.f, 50.f)("vibratoDepth", voice.vibratoDepth, 0.f, 12.f);
    limits("vibratoDelay", voice.vibratoDelay, 0.f, 20.f)("width", voice.width, 0.f, 1.f);
    limits("reverb", voice.reverb, 0.f, 4.f)("echo", voice.echo, 0.f, 4.f);
    for (size_t i = 0; i < voice.waves.size(); ++i)
        limit(voice.waves[i], {limits.reader, limits.record["waves"][i], limits.name});
}

void limit(SoundScore& score, const Limits& limits) {
    limits("tempo", score.tempo, 20.f, 400.f)("beats", score.beats, 1.f, 16.f)("bar", score.bar, 0.f, 60.f);
    limits("swing", score.swing, 0.f, 1.f)("loose", score.loose, 0.f, 1.f)("volume", score.volume, 0.f, 8.f);
    limits("reverbSeconds", score.reverbSeconds, 0.1f, 10.f)("reverbTone", score.reverbTone, 20.f, 20000.f);
    limits("echoSeconds", score.echoSeconds, 0.01f, 2.f)("echoRepeats", score.echoRepeats, 0.f, 0.9f);
    for (auto& [name, part] : score.parts) {
        const Limits inPart{limits.reader, limits.record["parts"][name], limits.name};
        inPart("volume", part.volume, 0.f, 8.f)("reverb", part.reverb, 0.f, 8.f)("echo", part.echo, 0.f, 8.f);
        inPart("strum", part.strum, 0.f, 1.f);
    }
    for (const std::string& name : score.patternNames())
        if (!score.patterns.contains(name)) {
            std::vector<std::string> names;
            for (const auto& [other, pattern] : score.patterns) names.push_back(other);
            limits.error(limits.record["order"], format("there is no pattern '{}'{}", name, didYouMean(name, names)));
        }
    if (score.seconds() == 0) limits.error(limits.record, "this sound plays no notes");
}

void limit(SoundDesign& event, const Limits& limits) {
    limits("volume", event.volume, 0.f, 8.f)("varyPitch", event.varyPitch, 0.f, 24.f);
    limits("varyVolume", event.varyVolume, 0.f, 1.f)("series", event.series, 0.f, 60.f);
    for (float& pitch : event.pitches) limits("pitches", pitch, -48.f, 48.f);
    limits("most", event.most, 0, 64)("rest", event.rest, 0.f, 3600.f)("fade", event.fade, 0.f, 60.f);
    for (auto& [bus, rest] : event.hushes) limits("hushes", rest, 0.f, 1.f);
    if (event.sounds.empty()) limits.error(limits.record, "this event has no sounds");
    for (size_t i = 0; i < event.sounds.size(); ++i)
        limit(event.sounds[i], {limits.reader, limits.record["sounds"][i], limits.name});
}

}  // namespace

void SoundBank::read(std::string_view name, const Json& json) {
    FieldReader reader(name);
    reader.read(typeOf<SoundBank>(), this, json);
    for (auto& [voice, value] : voices) limit(value, {reader, json["voices"][voice], voice});
    for (auto& [event, value] : events) limit(value, {reader, json["events"][event], event});
}
