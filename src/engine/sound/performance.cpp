#include "engine/sound/performance.h"

#include <algorithm>
#include <cmath>

static constexpr int block = 256;

float SoundPerformance::seconds(const SoundScore& score, const std::vector<Part>& parts) {
    const float echo = SoundRoom::echoTail(score.echoSeconds, score.echoRepeats);
    float end = score.seconds();
    for (const Part& part : parts) {
        const float tail = std::max(part.voice.reverb > 0 ? score.reverbSeconds : 0, part.voice.echo > 0 ? echo : 0);
        for (const SoundNote& note : part.notes)
            end = std::max(end, note.start + SoundTone::seconds(part.voice, note) + tail);
    }
    return end;
}

SoundPerformance::SoundPerformance(const SoundScore& score, std::vector<Part> parts)
    : _parts(std::move(parts)),
      _room(score.reverbSeconds, score.reverbTone, score.echoSeconds, score.echoRepeats),
      _sample(std::make_shared<SoundSample>(int(std::ceil(seconds(score, _parts) * SoundSample::rate)),
                                            score.loop ? int(std::lround(score.seconds() * SoundSample::rate)) : 0)) {
    for (const Part& part : _parts) {
        _reverberates |= part.voice.reverb > 0;
        _echoes |= part.voice.echo > 0;
    }
}

void SoundPerformance::play(Part& part, float* left, float* right, int frames) {
    for (SoundTone& tone : part.tones) tone.play(left, right, frames);
    std::erase_if(part.tones, [](const SoundTone& tone) { return tone.ended(); });
    for (; part.next < part.notes.size(); ++part.next) {
        const SoundNote& note = part.notes[part.next];
        const int wait = std::max(int(note.start * SoundSample::rate) - _sample->ready, 0);
        if (wait >= frames) break;
        part.tones.emplace_back(part.voice, note, _seed++).play(left + wait, right + wait, frames - wait);
    }
}

void SoundPerformance::playOn() {
    const int until = std::min(_sample->ready + SoundSample::rate / 2, _sample->frames);
    while (_sample->ready < until) {
        const int now = _sample->ready, frames = std::min(block, _sample->frames - now);
        float left[block] = {}, right[block] = {}, toReverb[block] = {}, toEcho[block] = {};
        for (Part& part : _parts) {
            float partLeft[block] = {}, partRight[block] = {};
            play(part, partLeft, partRight, frames);
            for (int i = 0; i < frames; ++i) {
                const float middle = (partLeft[i] + partRight[i]) / 2;
                left[i] += partLeft[i];
                right[i] += partRight[i];
                toReverb[i] += middle * part.voice.reverb;
                toEcho[i] += middle * part.voice.echo;
            }
        }
        if (_echoes) _room.echo(toEcho, left, right, frames);
        if (_reverberates) _room.reverb(toReverb, left, right, frames);
        for (int i = 0; i < frames; ++i) {
            // What stands still is no sound, but it would click; so would an end that is not quite silent.
            _offset[0] += 0.001f * (left[i] - _offset[0]);
            _offset[1] += 0.001f * (right[i] - _offset[1]);
            const float end = std::min(float(_sample->frames - now - i) / (0.005f * SoundSample::rate), 1.f);
            _sample->write(now + i, (left[i] - _offset[0]) * end, (right[i] - _offset[1]) * end);
        }
        _sample->ready = now + frames;
    }
}
