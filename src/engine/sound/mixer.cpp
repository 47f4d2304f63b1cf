#include "engine/sound/mixer.h"

#include <algorithm>
#include <cmath>
#include <cstring>

static constexpr float ceiling = 0.84f;   // -1.5 dB, which leaves headroom for inter-sample peaks
static constexpr float recovery = 0.02f;  // maximum increase of the limiter's gain per block

static constexpr int streamFrames = 6 * SoundSample::rate;

SoundSample::SoundSample(int frames, int loop) : SoundSample(frames, loop, {}) {}
SoundSample::SoundSample(Stream stream) : SoundSample(streamFrames, streamFrames, stream) {}

SoundSample::SoundSample(int frames, int loop, Stream stream)
    : frames(frames), loop(loop), stream(stream), _data(new int16_t[size_t(frames + before + after) * 2]) {
    std::memset(_data.get(), 0, before * 4);
    std::memset(&_data[size_t(frames + before) * 2], 0, after * 4);
}

void SoundSample::write(int64_t frame, float left, float right) {
    const auto stored = [](float value) {
        value /= unit;
        const float limited = value > -32767 ? value < 32767 ? value : 32767 : -32767;
        return int16_t(limited + (limited < 0 ? -0.5f : 0.5f));
    };
    const int place = int(frame % frames);
    const auto put = [&](int at) {
        int16_t* to = &_data[size_t(at + before) * 2];
        to[0] = stored(left);
        to[1] = stored(right);
    };
    put(place);
    // A stream uses a ring buffer, so the padding at each end repeats the frames from the opposite end.
    if (isStream() && place < after) put(place + frames);
    if (isStream() && place >= frames - before) put(place - frames);
}

int SoundMixer::start(const SoundSample& sample, const Levels& levels) {
    for (Voice& voice : _voices) {
        if (voice.state != Voice::Free) continue;
        const int index = int(&voice - _voices);
        set(index, levels);
        voice.fade = -1;
        voice.jump = -1;
        voice.position = 0;
        voice.sample = &sample;
        voice.frame = 0;
        voice.laps = 0;
        voice.now[0] = voice.now[1] = 0;
        voice.remains = 1;
        voice.rests = true;
        voice.state = Voice::Playing;
        return index;
    }
    return -1;
}

void SoundMixer::set(int voice, const Levels& levels) {
    _voices[voice].left = levels.left;
    _voices[voice].right = levels.right;
    _voices[voice].speed = levels.speed;
    _voices[voice].paused = levels.paused;
}

void SoundMixer::stop(int voice, float fadeSeconds) { _voices[voice].fade = fadeSeconds; }

void SoundMixer::seek(int voice, double seconds) {
    _voices[voice].jump = seconds * SoundSample::rate;
    _voices[voice].position = seconds * SoundSample::rate;
}

double SoundMixer::position(int voice) const { return _voices[voice].position / SoundSample::rate; }

bool SoundMixer::ended(int voice) {
    if (_voices[voice].state != Voice::Ended) return false;
    _voices[voice].state = Voice::Free;
    return true;
}

void SoundMixer::mix(float* stereo, int frames) {
    while (frames > 0) {
        if (_taken == block) mixBlock();
        const int count = std::min(frames, block - _taken);
        std::memcpy(stereo, _heard + _taken * 2, size_t(count) * 2 * sizeof(float));
        stereo += count * 2;
        frames -= count;
        _taken += count;
    }
}

void SoundMixer::skip(int frames) {
    if (_suspended) return;
    for (Voice& voice : _voices)
        if (voice.state == Voice::Playing) play(voice, frames, nullptr);
}

void SoundMixer::mixBlock() {
    _taken = 0;
    if (_suspended && _gain == 0) return std::fill(std::begin(_heard), std::end(_heard), 0.f);

    float* coming = _blocks[_coming];
    std::fill(coming, coming + block * 2, 0.f);
    for (Voice& voice : _voices)
        if (voice.state == Voice::Playing) play(voice, block, coming);
    float peak = 0;
    for (int i = 0; i < block * 2; ++i) peak = std::max(peak, std::fabs(coming[i]));

    // The gain at the boundary between two blocks is low enough for both, so that no frame is too loud.
    const float needed = peak > ceiling ? ceiling / peak : 1;
    const float border = _suspended ? 0 : std::min({needed, _neededGain, _gain + recovery});
    const float* due = _blocks[1 - _coming];
    for (int i = 0; i < block; ++i) {
        const float gain = _gain + (border - _gain) * float(i) / block;
        _heard[i * 2] = due[i * 2] * gain;
        _heard[i * 2 + 1] = due[i * 2 + 1] * gain;
    }
    _gain = border;
    _neededGain = needed;
    _coming = 1 - _coming;
}

// Adds part of a sample to the output, with a volume ramp. The part may start between two frames.
static void add(const SoundSample& sample, double frame, double speed, int frames, const float* volume,
                const float* glide, float* stereo) {
    if (frame >= sample.frames) return;
    frames = int(std::min<double>(frames, std::ceil((sample.frames - frame) / speed)));
    if (speed == 1 && frame == std::floor(frame)) {
        const int16_t* from = sample.at(int(frame));
        for (int i = 0; i < frames; ++i) {
            stereo[i * 2] += from[i * 2] * (volume[0] + glide[0] * float(i));
            stereo[i * 2 + 1] += from[i * 2 + 1] * (volume[1] + glide[1] * float(i));
        }
        return;
    }
    for (int i = 0; i < frames; ++i) {
        const double at = frame + speed * i;
        const int whole = int(at);
        const float t = float(at - whole);
        const int16_t* p = sample.at(whole);
        for (int side = 0; side < 2; ++side) {
            // Catmull-Rom interpolation between four frames. Linear interpolation would make high bells hiss.
            const float a = p[side - 2], b = p[side], c = p[side + 2], d = p[side + 4];
            const float value = b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
            stereo[i * 2 + side] += value * (volume[side] + glide[side] * float(i));
        }
    }
}

void SoundMixer::play(Voice& voice, int frames, float* stereo) {
    const SoundSample& sample = *voice.sample;
    const double speed = voice.speed;
    const float fade = voice.fade;

    // A seek waits until the voice has been ramped down to silence.
    double jump = voice.jump;
    if (jump >= 0 && (voice.rests || !stereo)) {
        voice.frame = sample.loop ? std::fmod(jump, sample.loop) : std::min<double>(jump, sample.frames);
        voice.laps = 0;
        if (voice.jump.compare_exchange_strong(jump, -1)) jump = -1;
    }

    const double reach = voice.frame + double(voice.laps) * sample.loop + 2 * speed * frames + 4;
    const bool isReady =
        !stereo || double(sample.ready) >= (sample.isStream() ? reach : std::min<double>(reach, sample.frames));
    const bool rests = voice.paused || jump >= 0 || !isReady;
    if (fade >= 0) {
        const float fadeFrames = fade * SoundSample::rate;
        voice.remains = fadeFrames > frames ? voice.remains - float(frames) / fadeFrames : 0;
    }

    if (!rests || (!voice.rests && stereo)) {
        const float loudness = rests ? 0 : std::max(voice.remains, 0.f);
        const float target[2] = {voice.left * loudness, voice.right * loudness};
        // Start the sound at its target volume, without a ramp.
        if (voice.rests && voice.frame == 0) std::copy_n(target, 2, voice.now);
        advance(voice, frames, target, stereo);
        std::copy_n(target, 2, voice.now);
    }
    voice.rests = rests;
    if (sample.isStream()) {
        sample.heard = int64_t(voice.frame) + int64_t(voice.laps) * sample.loop;
        voice.position = double((sample.stream.from + sample.heard) % sample.stream.length);
    } else if (jump < 0) {
        voice.position = voice.frame;
    }
    if (voice.remains <= 0 || (!sample.loop && voice.frame >= sample.frames)) voice.state = Voice::Ended;
}

void SoundMixer::advance(Voice& voice, int frames, const float* target, float* stereo) {
    const SoundSample& sample = *voice.sample;
    const double speed = voice.speed;
    const double end = sample.loop ? sample.loop : sample.frames;
    float volume[2], glide[2];
    for (int side = 0; side < 2; ++side) {
        volume[side] = voice.now[side] * SoundSample::unit;
        glide[side] = (target[side] * SoundSample::unit - volume[side]) / float(frames);
    }
    for (int done = 0; done < frames;) {
        const int count = std::min(frames - done, std::max(1, int(std::ceil((end - voice.frame) / speed))));
        // In a loop, the tails of earlier passes may still be ringing, so mix them as well.
        for (int lap = 0; stereo && lap <= voice.laps; ++lap) {
            const double frame = voice.frame + double(lap) * sample.loop;
            if (frame >= sample.frames) break;
            add(sample, frame, speed, count, volume, glide, stereo + done * 2);
        }
        for (int side = 0; side < 2; ++side) volume[side] += glide[side] * float(count);
        done += count;
        voice.frame += speed * count;
        if (voice.frame < end) continue;
        if (!sample.loop) break;
        voice.frame -= sample.loop;
        ++voice.laps;
    }
}
