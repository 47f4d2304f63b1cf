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

bool SoundEventSettings::loops() const {
    return std::any_of(sounds.begin(), sounds.end(), [](const SoundVariant& sound) { return sound.loop; });
}

bool SoundEventSettings::uses(const std::string& parameter) const {
    return follow.contains(parameter) || std::any_of(sounds.begin(), sounds.end(), [&](const SoundVariant& sound) {
               return sound.when.contains(parameter);
           });
}

namespace {

// Clamps the numbers of a record and logs those out of range, which could cause noise, endless sounds or excessive
// memory use.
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

void limit(SoundOscillator& oscillator, const Limits& limits) {
    limits("ratio", oscillator.ratio, 0.01f, 64.f)("volume", oscillator.volume, 0.f, 8.f);
    limits("fmRatio", oscillator.fmRatio, 0.01f, 64.f)("fmDepth", oscillator.fmDepth, 0.f, 20.f);
}

void limit(SoundInstrument& instrument, const Limits& limits) {
    limits("volume", instrument.volume, 0.f, 8.f)("pan", instrument.pan, -1.f, 1.f);
    limits("pitch", instrument.pitch, 1.f, 127.f);
    limits("attack", instrument.attack, 0.001f, 20.f)("decay", instrument.decay, 0.005f, 20.f);
    limits("sustain", instrument.sustain, 0.f, 1.f)("release", instrument.release, 0.f, 20.f);
    limits("resonance", instrument.resonance, 0.f, 1.f);
    limits("unison", instrument.unison, 1, 8)("detune", instrument.detune, 0.f, 12.f);
    limits("vibratoRate", instrument.vibratoRate, 0.f, 50.f)("vibratoDepth", instrument.vibratoDepth, 0.f, 12.f);
    limits("vibratoDelay", instrument.vibratoDelay, 0.f, 20.f)("width", instrument.width, 0.f, 1.f);
    limits("reverb", instrument.reverb, 0.f, 4.f)("echo", instrument.echo, 0.f, 4.f);
    for (size_t i = 0; i < instrument.oscillators.size(); ++i)
        limit(instrument.oscillators[i], {limits.reader, limits.record["oscillators"][i], limits.name});
}

void limit(SoundScore& score, const Limits& limits) {
    limits("tempo", score.tempo, 20.f, 400.f)("beats", score.beats, 1.f, 16.f)("bar", score.bar, 0.f, 60.f);
    limits("swing", score.swing, 0.f, 1.f)("humanise", score.humanise, 0.f, 1.f)("volume", score.volume, 0.f, 8.f);
    limits("reverbSeconds", score.reverbSeconds, 0.1f, 10.f)("reverbTone", score.reverbTone, 20.f, 20000.f);
    limits("echoSeconds", score.echoSeconds, 0.01f, 2.f)("echoFeedback", score.echoFeedback, 0.f, 0.9f);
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

void limit(SoundEventSettings& event, const Limits& limits) {
    limits("volume", event.volume, 0.f, 8.f)("varyPitch", event.varyPitch, 0.f, 24.f);
    limits("varyVolume", event.varyVolume, 0.f, 1.f)("series", event.series, 0.f, 60.f);
    for (float& pitch : event.pitches) limits("pitches", pitch, -48.f, 48.f);
    limits("most", event.most, 0, 64)("cooldown", event.cooldown, 0.f, 3600.f)("fade", event.fade, 0.f, 60.f);
    for (auto& [bus, share] : event.ducks) limits("ducks", share, 0.f, 1.f);
    if (event.sounds.empty()) limits.error(limits.record, "this event has no sounds");
    for (size_t i = 0; i < event.sounds.size(); ++i)
        limit(event.sounds[i], {limits.reader, limits.record["sounds"][i], limits.name});
}

}  // namespace

void SoundBank::read(std::string_view name, const Json& json) {
    FieldReader reader(name);
    reader.read(typeOf<SoundBank>(), this, json);
    for (auto& [id, instrument] : instruments) limit(instrument, {reader, json["instruments"][id], id});
    for (auto& [path, event] : events) limit(event, {reader, json["events"][path], path});
}
