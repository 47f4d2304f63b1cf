#include "engine/sound/score_synth.h"

#include <algorithm>
#include <cmath>

static constexpr int block = 256;

// Estimates the seconds until a fading note and its reverb or echo are silent. They fade at the same time, so their
// durations do not simply add up.
static float together(float fade, float otherFade) { return std::max(fade, otherFade) + std::min(fade, otherFade) / 3; }

float ScoreSynth::seconds(const SoundScore& score, const std::vector<Part>& parts) {
    const float echo = ReverbAndEcho::echoTail(score.echoSeconds, score.echoFeedback);
    float end = score.seconds();
    for (const Part& part : parts) {
        const float tail =
            std::max(part.instrument.reverb > 0 ? score.reverbSeconds : 0, part.instrument.echo > 0 ? echo : 0);
        for (const SoundNote& note : part.notes) {
            const float whole = NoteSynth::seconds(part.instrument, note);
            const float fade = part.instrument.sustain > 0 ? std::min(part.instrument.release, whole) : whole;
            end = std::max(end, note.start + whole - fade + together(fade, tail));
        }
    }
    return end;
}

static int framesOf(double seconds) { return int(std::lround(seconds * SoundSample::rate)); }

ScoreSynth::ScoreSynth(const SoundScore& score, std::vector<Part> parts)
    : ScoreSynth(score, std::move(parts),
                 std::make_shared<SoundSample>(int(std::ceil(seconds(score, parts) * SoundSample::rate)),
                                               score.loop ? framesOf(score.seconds()) : 0)) {}

ScoreSynth::ScoreSynth(const SoundScore& score, std::vector<Part> parts, double from)
    : ScoreSynth(score, std::move(parts),
                 std::make_shared<SoundSample>(
                     SoundSample::Stream{framesOf(std::fmod(from, score.seconds())), framesOf(score.seconds())})) {
    for (Part& part : _parts) {
        part.begin = -_sample->stream.from;
        while (part.next < part.notes.size() && framesOf(part.notes[part.next].start) < _sample->stream.from)
            ++part.next;
    }
}

ScoreSynth::ScoreSynth(const SoundScore& score, std::vector<Part>&& parts, std::shared_ptr<SoundSample> sample)
    : _parts(std::move(parts)),
      _effects(score.reverbSeconds, score.reverbTone, score.echoSeconds, score.echoFeedback),
      _sample(std::move(sample)) {
    for (const Part& part : _parts) {
        _reverberates |= part.instrument.reverb > 0;
        _echoes |= part.instrument.echo > 0;
    }
}

void ScoreSynth::play(Part& part, float* left, float* right, int frames) {
    for (NoteSynth& synth : part.synths) synth.play(left, right, frames);
    std::erase_if(part.synths, [](const NoteSynth& synth) { return synth.ended(); });
    while (!part.notes.empty()) {
        if (part.next == part.notes.size()) {
            if (!_sample->isStream()) break;
            part.next = 0;
            part.begin += _sample->stream.length;
        }
        const SoundNote& note = part.notes[part.next];
        const int64_t start = part.begin + int64_t(note.start * SoundSample::rate);
        const int wait = int(std::max<int64_t>(start - _sample->ready, 0));
        if (wait >= frames) break;
        part.synths.emplace_back(part.instrument, note, _seed++).play(left + wait, right + wait, frames - wait);
        ++part.next;
    }
}

void ScoreSynth::render() {
    const int64_t until = std::min(_sample->ready + piece, _sample->writable());
    while (_sample->ready < until) {
        const int64_t now = _sample->ready;
        const int frames = int(std::min<int64_t>(block, _sample->writable() - now));
        float left[block] = {}, right[block] = {}, toReverb[block] = {}, toEcho[block] = {};
        for (Part& part : _parts) {
            float partLeft[block] = {}, partRight[block] = {};
            play(part, partLeft, partRight, frames);
            for (int i = 0; i < frames; ++i) {
                const float middle = (partLeft[i] + partRight[i]) / 2;
                left[i] += partLeft[i];
                right[i] += partRight[i];
                toReverb[i] += middle * part.instrument.reverb;
                toEcho[i] += middle * part.instrument.echo;
            }
        }
        if (_echoes) _effects.echo(toEcho, left, right, frames);
        if (_reverberates) _effects.reverb(toReverb, left, right, frames);
        for (int i = 0; i < frames; ++i) {
            // Remove the DC offset and fade out the last 5 milliseconds. Otherwise the sound would click at its end.
            _offset[0] += 0.001f * (left[i] - _offset[0]);
            _offset[1] += 0.001f * (right[i] - _offset[1]);
            const float rest =
                _sample->isStream() ? 1 : float(_sample->frames - now - i) / (0.005f * SoundSample::rate);
            const float end = std::min(rest, 1.f);
            _sample->write(now + i, (left[i] - _offset[0]) * end, (right[i] - _offset[1]) * end);
        }
        _sample->ready = now + frames;
    }
}
