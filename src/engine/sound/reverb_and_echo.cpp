#include "engine/sound/reverb_and_echo.h"

#include <cmath>

#include "engine/sound/mixer.h"

ReverbAndEcho::Delay::Delay(float seconds) : sound(size_t(std::fmax(seconds * SoundSample::rate, 1)), 0.f) {}

ReverbAndEcho::ReverbAndEcho(float reverbSeconds, float reverbTone, float echoSeconds, float echoFeedback)
    : _echoes{Delay(echoSeconds), Delay(echoSeconds)},
      _damping(1 - std::exp(-6.2832f * reverbTone / SoundSample::rate)),
      _feedback(echoFeedback) {
    for (float seconds : {0.0047f, 0.0036f, 0.0127f, 0.0093f}) _diffusers.emplace_back(seconds);
    // The delay times are irregular, so that the reverb has no pitch of its own.
    for (float seconds : {0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0533f, 0.0613f, 0.0671f, 0.0743f})
        _walls.push_back({Delay(seconds), std::pow(0.001f, seconds / reverbSeconds)});
}

void ReverbAndEcho::reverb(const float* sound, float* left, float* right, int frames) {
    for (int i = 0; i < frames; ++i) {
        float in = sound[i];
        for (Delay& delay : _diffusers) {
            const float before = delay.now(), kept = in + 0.6f * before;
            delay.now() = kept;
            delay.next();
            in = before - 0.6f * kept;
        }
        // The walls reflect sound to one another through a Householder matrix.
        float out[8], sum = 0;
        for (int w = 0; w < 8; ++w) {
            Wall& wall = _walls[size_t(w)];
            wall.damped += _damping * (wall.delay.now() * wall.keeps - wall.damped);
            out[w] = wall.damped;
            sum += out[w];
        }
        for (int w = 0; w < 8; ++w) {
            Delay& delay = _walls[size_t(w)].delay;
            delay.now() = in + out[w] - sum / 4;
            delay.next();
        }
        left[i] += 1.1f * (out[0] - out[2] + out[4] - out[6]);
        right[i] += 1.1f * (out[1] - out[3] + out[5] - out[7]);
    }
}

void ReverbAndEcho::echo(const float* sound, float* left, float* right, int frames) {
    for (int i = 0; i < frames; ++i) {
        const float first = _echoes[0].now(), second = _echoes[1].now();
        _echoTone[0] += 0.35f * (first - _echoTone[0]);
        _echoTone[1] += 0.35f * (second - _echoTone[1]);
        _echoes[0].now() = sound[i] + _feedback * _echoTone[1];
        _echoes[1].now() = _feedback * _echoTone[0];
        left[i] += first;
        right[i] += second;
        _echoes[0].next();
        _echoes[1].next();
    }
}

float ReverbAndEcho::echoTail(float seconds, float feedback) {
    return seconds * (feedback > 0 ? 1 + std::log(0.001f) / std::log(feedback) : 1);
}
