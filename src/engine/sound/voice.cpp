#include "engine/sound/voice.h"

#include "engine/format.h"
#include "engine/sound/fields.h"

static constexpr size_t mostWaves = 24;

static SoundWave readWave(std::string_view file, const std::string& place, const Json& json) {
    SoundFields fields(json, file, place);
    SoundWave wave;
    wave.shape = SoundWave::Shape(fields.choice("shape", {"sine", "triangle", "saw", "square", "noise"}, 0));
    wave.ratio = fields.number("ratio", wave.ratio, 0.01f, 64);
    wave.volume = fields.number("volume", wave.volume, 0, 8);
    wave.decay = fields.number("decay", wave.decay, 0, 20);
    wave.fmRatio = fields.number("fmRatio", wave.fmRatio, 0.01f, 64);
    wave.fmDepth = fields.number("fmDepth", wave.fmDepth, 0, 20);
    wave.fmDecay = fields.number("fmDecay", wave.fmDecay, 0, 20);
    return wave;
}

SoundVoice readVoice(std::string_view file, const std::string& name, const Json& json,
                     const std::vector<SoundVoice>& earlier) {
    SoundFields fields(json, file, "voice " + name);
    SoundVoice voice;
    if (const std::string like = fields.text("like"); !like.empty()) {
        std::vector<std::string_view> names;
        for (const SoundVoice& other : earlier) {
            names.push_back(other.name);
            if (other.name == like) voice = other;
        }
        if (voice.name.empty())
            fields.mistake(json, format("no voice '{}' stands above it{}", like, suggestion(like, names)));
    }
    voice.name = name;
    if (const auto waves = fields.list("waves"); !waves.empty()) {
        voice.waves.clear();
        for (const Json* wave : waves)
            if (voice.waves.size() < mostWaves) voice.waves.push_back(readWave(file, fields.place(), *wave));
    }
    voice.pitch = fields.number("pitch", voice.pitch, 12, 127);
    voice.volume = fields.number("volume", voice.volume, 0, 8);
    voice.pan = fields.number("pan", voice.pan, -1, 1);
    voice.attack = fields.number("attack", voice.attack, 0.001f, 20);
    voice.decay = fields.number("decay", voice.decay, 0.005f, 20);
    voice.sustain = fields.number("sustain", voice.sustain, 0, 1);
    voice.release = fields.number("release", voice.release, 0, 20);
    voice.bend = fields.curve("bend", voice.bend, -60, 60);
    voice.lowpass = fields.curve("lowpass", voice.lowpass, 20, 20000);
    voice.highpass = fields.curve("highpass", voice.highpass, 20, 20000);
    voice.resonance = fields.number("resonance", voice.resonance, 0, 1);
    voice.vibratoRate = fields.number("vibratoRate", voice.vibratoRate, 0, 30);
    voice.vibratoDepth = fields.number("vibratoDepth", voice.vibratoDepth, 0, 12);
    voice.vibratoDelay = fields.number("vibratoDelay", voice.vibratoDelay, 0, 20);
    voice.unison = int(fields.number("unison", float(voice.unison), 1, 8));
    voice.detune = fields.number("detune", voice.detune, 0, 12);
    voice.width = fields.number("width", voice.width, 0, 1);
    voice.reverb = fields.number("reverb", voice.reverb, 0, 4);
    voice.echo = fields.number("echo", voice.echo, 0, 4);
    return voice;
}
