#include "engine/sound/note_synth.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/mixer.h"

static constexpr int stepFrames = 64;  // pitch and volume are interpolated within a step; filters change between steps
static constexpr float pi = 3.14159265f;

// Returns the level of an exponential decay after `seconds`. The level falls from 1 to exactly 0 within `duration`.
static float fading(float seconds, float duration) {
    constexpr float rest = 0.001f;
    return seconds >= duration ? 0 : (std::pow(rest, seconds / duration) - rest) / (1 - rest);
}

// Returns the approximate sine of a phase in turns (1 is a full cycle).
static inline float sine(float turns) {
    const float x = turns - float(int(turns + (turns < 0 ? -0.5f : 0.5f)));
    const float a = std::fabs(x), t = std::copysign(std::min(a, 0.5f - a), x), s = t * t;
    return t * (6.2831853f + s * (-41.341702f + s * (81.605249f + s * (-76.705860f + s * 42.058694f))));
}

// Returns the fractional part of a phase in turns.
static inline float fraction(float turns) {
    turns += 8;  // modulation can move the phase a few turns below 0
    return turns - float(int(turns));
}

// PolyBLEP: returns the correction that smooths the jumps of a saw or square wave to reduce aliasing.
static inline float polyBlep(float phase, float step) {
    const float after = phase / step, before = (phase - 1) / step;
    return after < 1 ? 2 * after - after * after - 1 : before > -1 ? before * before + 2 * before + 1 : 0;
}

float NoteSynth::seconds(const SoundInstrument& instrument, const SoundNote& note) {
    // Without sustain, a note rings until it has decayed, unless its release damps it earlier.
    const float rings = instrument.attack + instrument.decay;
    if (instrument.sustain == 0 && instrument.release == 0) return rings;
    const float damped = note.length + std::max(instrument.release, 0.01f);
    return instrument.sustain == 0 ? std::min(rings, damped) : damped;
}

NoteSynth::NoteSynth(const SoundInstrument& instrument, const SoundNote& note, uint32_t seed)
    : _instrument(&instrument),
      _note(note),
      _frames(int(std::ceil(seconds(instrument, note) * SoundSample::rate))),
      _level(envelope(0)),
      _hertz(hertz(0)),
      _noise(seed * 2654435761u | 1) {
    for (int i = 0; i < instrument.unison; ++i) {
        const float side = instrument.unison == 1 ? 0 : 2 * float(i) / float(instrument.unison - 1) - 1;
        const float pan = clamp(instrument.pan + side * instrument.width, -1.f, 1.f);
        const float share = note.strength * instrument.volume / std::sqrt(float(instrument.unison));
        Singer singer{std::exp2(side * instrument.detune / 12),
                      share * std::cos((pan + 1) * pi / 4) * 1.4142f,
                      share * std::sin((pan + 1) * pi / 4) * 1.4142f,
                      {},
                      {},
                      {},
                      {}};
        // Unison voices must start at different phases, or the attack would sound like a single voice.
        for (size_t index = 0; index < instrument.oscillators.size(); ++index) singer.phases.push_back(i * 0.37);
        singer.fmPhases.resize(instrument.oscillators.size());
        _singers.push_back(std::move(singer));
    }
}

float NoteSynth::envelope(float seconds) const {
    const SoundInstrument& v = *_instrument;
    float level =
        seconds < v.attack ? seconds / v.attack : v.sustain + (1 - v.sustain) * fading(seconds - v.attack, v.decay);
    const bool isDamped = v.sustain > 0 || v.release > 0;
    if (isDamped && seconds > _note.length) level *= fading(seconds - _note.length, std::max(v.release, 0.01f));
    return level;
}

float NoteSynth::hertz(float seconds) const {
    const SoundInstrument& v = *_instrument;
    float pitch = (_note.pitch > 0 ? _note.pitch : v.pitch) + v.bend.at(seconds);
    if (v.vibratoDepth > 0 && seconds > v.vibratoDelay) {
        const float since = seconds - v.vibratoDelay;
        pitch += v.vibratoDepth * std::min(since * 4, 1.f) * sine(std::fmod(since * v.vibratoRate, 1.f));
    }
    return 440 * std::exp2((clamp(pitch, 0.f, 150.f) - 69) / 12);
}

void NoteSynth::play(float* left, float* right, int frames) {
    frames = std::min(frames, _frames - _frame);
    for (int done = 0; done < frames; done += stepFrames)
        step(left + done, right + done, std::min(stepFrames, frames - done));
}

void NoteSynth::step(float* left, float* right, int frames) {
    const SoundInstrument& v = *_instrument;
    const float now = float(_frame) / SoundSample::rate, next = float(_frame + frames) / SoundSample::rate;
    const float hertz = this->hertz(next), level = envelope(next);
    for (Singer& singer : _singers) {
        float sound[stepFrames] = {};
        for (size_t index = 0; index < v.oscillators.size(); ++index)
            addOscillator(index, singer, sound, frames, _hertz * singer.tune, (hertz - _hertz) * singer.tune);
        if (!v.lowpass.isEmpty()) singer.low.pass(sound, frames, v.lowpass.at(now) * _note.strength, v.resonance, true);
        if (!v.highpass.isEmpty()) singer.high.pass(sound, frames, v.highpass.at(now), 0, false);
        for (int i = 0; i < frames; ++i) {
            const float value = sound[i] * (_level + (level - _level) * float(i) / float(frames));
            left[i] += value * singer.left;
            right[i] += value * singer.right;
        }
    }
    _frame += frames;
    _hertz = hertz;
    _level = level;
}

void NoteSynth::addOscillator(size_t index, Singer& singer, float* sound, int frames, float hertz, float glide) {
    const SoundOscillator& oscillator = _instrument->oscillators[index];
    const float now = float(_frame) / SoundSample::rate;
    const auto fade = [&](float decay) { return decay > 0 ? std::pow(0.001f, now / decay) : 1; };
    // Stronger notes sound brighter: the oscillators after the first are louder in the mix, the FM is deeper, and the
    // low-pass filter opens further.
    const float volume = oscillator.volume * fade(oscillator.decay) * (index > 0 ? _note.strength : 1);
    if (volume < 1e-5f) return;
    if (oscillator.shape == SoundShape::noise) {
        for (int i = 0; i < frames; ++i) {
            _noise ^= _noise << 13, _noise ^= _noise >> 17, _noise ^= _noise << 5;
            sound[i] += volume * float(int32_t(_noise)) * 0x1p-31f;
        }
        return;
    }

    const float speed = hertz * oscillator.ratio / SoundSample::rate,
                gain = glide * oscillator.ratio / SoundSample::rate / float(2 * frames);
    if (!(speed < 0.45f)) return;  // too high to be heard, and it would alias to a lower tone
    const float phase = float(singer.phases[index]);
    singer.phases[index] = std::fmod(singer.phases[index] + double(frames) * (speed + double(gain) * frames), 1);
    float turns[stepFrames];
    for (int i = 0; i < frames; ++i) turns[i] = phase + float(i) * (speed + gain * float(i));

    if (oscillator.fmDepth > 0) {
        const float fmSpeed = speed * oscillator.fmRatio,
                    depth = oscillator.fmDepth * _note.strength * fade(oscillator.fmDecay) / (2 * pi);
        const float fmPhase = float(singer.fmPhases[index]);
        singer.fmPhases[index] = std::fmod(singer.fmPhases[index] + double(frames) * fmSpeed, 1);
        for (int i = 0; i < frames; ++i) turns[i] += depth * sine(fmPhase + float(i) * fmSpeed);
    }
    switch (oscillator.shape) {
        case SoundShape::triangle:
            for (int i = 0; i < frames; ++i) {
                sound[i] += volume * (4 * std::fabs(fraction(turns[i] + 0.75f) - 0.5f) - 1);
            }
            break;
        case SoundShape::saw:
            for (int i = 0; i < frames; ++i) {
                const float x = fraction(turns[i]);
                sound[i] += volume * (2 * x - 1 - polyBlep(x, speed));
            }
            break;
        case SoundShape::square:
            for (int i = 0; i < frames; ++i) {
                const float x = fraction(turns[i]), y = fraction(turns[i] + 0.5f);
                sound[i] += volume * ((x < 0.5f ? 1 : -1) + polyBlep(x, speed) - polyBlep(y, speed));
            }
            break;
        default:
            for (int i = 0; i < frames; ++i) sound[i] += volume * sine(turns[i]);
    }
}

void NoteSynth::Filter::pass(float* sound, int frames, float hertz, float resonance, bool keepsLow) {
    const float g = std::tan(pi * clamp(hertz, 20.f, 0.45f * SoundSample::rate) / SoundSample::rate),
                k = 1.4142f * (1 - 0.93f * resonance);
    const float stays = 1 / (1 + g * (g + k)), moves = g * stays, follows = g * moves;
    const float turns = 2 * stays - 1, pulls = 2 * moves, pushes = 2 * follows;  // coefficients of the state update
    for (int i = 0; i < frames; ++i) {
        const float in = sound[i], rest = in - b;
        const float band = stays * a + moves * rest, low = b + moves * a + follows * rest;
        const float next = turns * a + pulls * rest;
        b += pulls * a + pushes * rest;
        a = next;
        sound[i] = keepsLow ? low : in - k * band - low;
    }
}
