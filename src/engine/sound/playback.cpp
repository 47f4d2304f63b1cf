#include "engine/sound/playback.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/log.h"
#include "engine/scene/scene.h"

static constexpr float quickFade = 0.02f;  // seconds

unsigned SoundPlayback::create(LoadedSoundEvent& event) {
    unsigned place = 0;
    while (place < _instances.size() && _instances[place].event) ++place;
    if (place == _instances.size()) _instances.emplace_back();
    Playing& playing = _instances[place];
    playing.event = &event;
    playing.bus = _desk.find(event.settings->bus);
    if (playing.bus < 0) {
        logError("{}: there is no '{}'", event.id.path(), event.settings->bus);
        playing.bus = 0;
    }
    return place;
}

void SoundPlayback::free(Playing& playing) {
    const unsigned generation = playing.generation + 1;
    playing = {};
    playing.generation = generation;
}

void SoundPlayback::freeIfDone(Playing& playing) {
    if (playing.isReleased && !playing.isStarted) free(playing);
}

SoundResult SoundPlayback::start(Playing& playing) {
    LoadedSoundEvent& event = *playing.event;
    const SoundEventSettings& settings = *event.settings;
    const bool isUnheard = !settings.loops() && nearness(playing) == 0;
    // Not an error: the event is still on cooldown, or out of earshot.
    if (_now - event.lastStart < settings.cooldown || isUnheard) return SoundResult::Ok;
    leaveVoice(playing, 0);
    stealOldestIfFull(event);
    playing.variedPitch = choosePitch(event) + random() * settings.varyPitch;
    event.lastStart = _now;
    playing.isStarted = true;
    playing.isStopping = false;
    playing.order = ++_starts;
    playing.variedVolume = 1 + random() * settings.varyVolume;
    return startVoice(playing, choose(playing));
}

// Stops the oldest instance of an event if the maximum number of its instances is already playing.
void SoundPlayback::stealOldestIfFull(const LoadedSoundEvent& event) {
    int count = 0;
    Playing* oldest = nullptr;
    for (Playing& playing : _instances) {
        if (playing.event != &event || playing.voice < 0) continue;
        ++count;
        if (!oldest || playing.order < oldest->order) oldest = &playing;
    }
    if (event.settings->most == 0 || count < event.settings->most) return;
    leaveVoice(*oldest, quickFade);
    freeIfDone(*oldest);
}

SoundResult SoundPlayback::startVoice(Playing& playing, int sound) {
    playing.sound = sound;
    if (sound < 0) {
        // A looping event waits for parameters that fit one of its sounds.
        playing.isStarted = playing.event->settings->loops();
        return SoundResult::Ok;
    }
    playing.event->lastSound = sound;
    playing.event->lastHeard.resize(playing.event->settings->sounds.size(), -HUGE_VAL);
    playing.event->lastHeard[size_t(sound)] = _now;
    const std::optional<double> chosen = std::exchange(playing.from, {});
    const double from = chosen ? *chosen : chooseEntrance(playing.event->settings->sounds[size_t(sound)]);
    const std::shared_ptr<SoundSample> sample = _library.sample(*playing.event, sound, from);
    playing.voice = _mixer.start(*sample, levels(playing));
    if (playing.voice < 0) {
        playing.isStarted = false;
        return SoundResult::NoFreeVoice;
    }
    _voices[playing.voice] = {&playing, sample};
    const SoundEventSettings& settings = *playing.event->settings;
    const SoundScore& score = settings.sounds[size_t(sound)];
    playing.ducksUntil = settings.ducks.empty() ? 0 : score.loop ? HUGE_VAL : _now + score.seconds();
    playing.roundEnd = sample->stream.length;
    playing.passesOn = false;
    if (from > 0 && !sample->isStream()) _mixer.seek(playing.voice, from);
    return SoundResult::Ok;
}

void SoundPlayback::leaveVoice(Playing& playing, float fadeSeconds) {
    playing.isStarted = playing.isStopping = false;
    if (playing.voice < 0) return;
    _mixer.stop(playing.voice, fadeSeconds);
    _voices[playing.voice].owner = nullptr;
    playing.voice = -1;
}

void SoundPlayback::stop(Playing& playing, SoundStop how) {
    if (how == SoundStop::AtOnce || playing.voice < 0) {
        leaveVoice(playing, 0);
    } else if (!playing.isStopping) {
        playing.isStopping = true;
        _mixer.stop(playing.voice, playing.event->settings->fade);
    }
    freeIfDone(playing);
}

void SoundPlayback::release(Playing& playing) {
    playing.isReleased = true;
    freeIfDone(playing);
}

void SoundPlayback::update(double now) {
    const double since = now - std::exchange(_now, now);
    for (int voice = 0; voice < SoundMixer::voiceCount; ++voice) {
        VoiceUse& use = _voices[voice];
        if (!use.sample || !_mixer.ended(voice)) continue;
        if (Playing* owner = std::exchange(use, {}).owner) voiceEnded(*owner);
    }
    for (Playing& playing : _instances) {
        passOnAfterRound(playing);
        if (!playing.attachedTo) continue;
        const Vec3 position = playing.attachedTo->position();
        if (position == playing.position) continue;
        playing.position = position;
        refresh(playing);
    }
    duckBuses(float(since));
}

void SoundPlayback::voiceEnded(Playing& playing) {
    playing.voice = -1;
    if (playing.passesOn && !playing.isStopping) return void(startVoice(playing, choose(playing)));
    playing.isStarted = playing.isStopping = false;
    freeIfDone(playing);
}

// Fades out a streamed tune when it has almost played through, so that another one can follow. If no other tune fits
// the parameters, the current one loops.
void SoundPlayback::passOnAfterRound(Playing& playing) {
    if (playing.voice < 0 || playing.roundEnd == 0 || playing.passesOn || playing.isStopping) return;
    const SoundSample& tune = *_voices[playing.voice].sample;
    const float fade = playing.event->settings->fade;
    if (tune.heard + int64_t(fade * SoundSample::rate) < playing.roundEnd) return;
    playing.roundEnd += tune.stream.length;
    playing.passesOn = choose(playing) != playing.sound;
    if (playing.passesOn) _mixer.stop(playing.voice, fade);
}

// Applies the ducking of the playing events to other buses, such as the music. An event whose own bus is silent ducks
// nothing.
void SoundPlayback::duckBuses(float seconds) {
    for (const Playing& playing : _instances) {
        if (playing.voice < 0 || playing.isStopping || _now >= playing.ducksUntil) continue;
        if (_desk.volume(playing.bus) == 0) continue;
        for (const auto& [bus, share] : playing.event->settings->ducks) _desk.duck(bus, share);
    }
    if (_desk.updateDucking(seconds)) refreshAll();
}

float SoundPlayback::parameter(const Playing& playing, std::string_view name) const {
    if (const auto own = playing.parameters.find(name); own != playing.parameters.end()) return own->second;
    const SoundParameter* global = _desk.parameter(name);
    return global ? global->value : 0;
}

SoundResult SoundPlayback::setParameter(Playing& playing, std::string_view name, float value) {
    if (_desk.parameter(name) || !playing.event->settings->uses(std::string(name))) return SoundResult::NoSuchParameter;
    playing.parameters.insert_or_assign(std::string(name), value);
    answerParameters(playing);
    return SoundResult::Ok;
}

bool SoundPlayback::fits(const Playing& playing, int sound) const {
    const auto& conditions = playing.event->settings->sounds[size_t(sound)].when;
    return std::all_of(conditions.begin(), conditions.end(), [&](const auto& each) {
        const auto& [name, condition] = each;
        const float value = parameter(playing, name);
        if (condition.labels.empty()) return value >= condition.low && value <= condition.high;
        const SoundParameter* global = _desk.parameter(name);
        return global && size_t(value) < global->labels.size() &&
               std::ranges::count(condition.labels, global->labels[size_t(value)]);
    });
}

// Picks a random sound that fits the parameters, but avoids repeating the previous one. For a looping event, picks the
// sound that has not been played for the longest time. Returns -1 if no sound fits.
int SoundPlayback::choose(const Playing& playing) {
    _fitting.clear();
    for (int i = 0; i < int(playing.event->settings->sounds.size()); ++i)
        if (fits(playing, i)) _fitting.push_back(i);
    if (_fitting.size() > 1) std::erase(_fitting, playing.event->lastSound);
    if (_fitting.empty()) return -1;
    if (const std::vector<double>& heard = playing.event->lastHeard;
        playing.event->settings->loops() && !heard.empty()) {
        const auto lastHeard = [&heard](int i) { return heard[size_t(i)]; };
        const double earliest = lastHeard(*std::ranges::min_element(_fitting, {}, lastHeard));
        std::erase_if(_fitting, [&](int i) { return lastHeard(i) > earliest; });
    }
    return _fitting[below(_fitting.size())];
}

// If the event has a `series`, returns the next of its pitches, or the first one after a pause. Otherwise returns a
// random pitch, but avoids repeating the previous one.
float SoundPlayback::choosePitch(LoadedSoundEvent& event) {
    const SoundEventSettings& settings = *event.settings;
    const int count = int(settings.pitches.size());
    if (count == 0) return 0;
    int step = 1;
    if (settings.series == 0 && count > 2) step += int(below(size_t(count - 1)));
    const bool goesOn = settings.series == 0 || _now - event.lastStart <= settings.series;
    event.lastPitch = goesOn ? (event.lastPitch + step) % count : 0;
    return settings.pitches[size_t(event.lastPitch)];
}

// Returns a random start position of a looping tune in seconds, so that players who drop in briefly do not always hear
// the same part. Returns 0 if there is none.
float SoundPlayback::chooseEntrance(const SoundScore& score) {
    const std::vector<float> entrances = score.loop ? score.entrances() : std::vector<float>();
    return entrances.empty() ? 0 : entrances[below(entrances.size())];
}

float SoundPlayback::nearness(const Playing& playing) const {
    const SoundEventSettings& settings = *playing.event->settings;
    if (settings.far == 0) return 1;
    const float rest = settings.far - length(playing.position - _listener);
    const float share = clamp(rest / std::max(settings.far - settings.near, 0.001f), 0.f, 1.f);
    return share * share;
}

SoundMixer::Levels SoundPlayback::levels(const Playing& playing) const {
    const SoundEventSettings& settings = *playing.event->settings;
    float volume = settings.volume * playing.volume * playing.variedVolume * _desk.volume(playing.bus);
    float pitch = playing.variedPitch;
    for (const auto& [name, curves] : settings.follow) {
        const float value = parameter(playing, name);
        pitch += curves.pitch.at(value);
        if (!curves.volume.isEmpty()) volume *= curves.volume.at(value);
    }
    volume *= nearness(playing);
    const float side = settings.far > 0 ? clamp((playing.position.x - _listener.x) / settings.far, -0.7f, 0.7f) : 0;
    return {volume * std::min(1 - side, 1.f), volume * std::min(1 + side, 1.f),
            clamp(playing.pitch * std::exp2(pitch / 12), 0.01f, 16.f), playing.isPaused || _desk.isPaused(playing.bus)};
}

void SoundPlayback::refresh(Playing& playing) {
    if (playing.voice >= 0) _mixer.set(playing.voice, levels(playing));
}

void SoundPlayback::refreshAll() {
    for (Playing& playing : _instances) refresh(playing);
}

void SoundPlayback::answerParameters(Playing& playing) {
    refresh(playing);
    if (!playing.isStarted || playing.isStopping) return;
    const SoundEventSettings& settings = *playing.event->settings;
    if (!settings.loops() || (playing.sound >= 0 && fits(playing, playing.sound))) return;
    leaveVoice(playing, settings.fade);
    playing.isStarted = true;
    startVoice(playing, choose(playing));
}

void SoundPlayback::answerParameters() {
    for (Playing& playing : _instances)
        if (playing.isStarted) answerParameters(playing);
}

void SoundPlayback::setListener(Vec3 position) {
    if (position == _listener) return;
    _listener = position;
    refreshAll();
}

double SoundPlayback::timeline(const Playing& playing) const {
    return playing.voice < 0 ? playing.from.value_or(0) : _mixer.position(playing.voice);
}

void SoundPlayback::setTimeline(Playing& playing, double seconds) {
    if (playing.voice >= 0 && !_voices[playing.voice].sample->isStream()) return _mixer.seek(playing.voice, seconds);
    playing.from = seconds;
    if (playing.voice < 0) return;
    leaveVoice(playing, quickFade);
    playing.isStarted = true;
    startVoice(playing, playing.sound);
}

void SoundPlayback::stopBus(int bus, SoundStop how) {
    for (Playing& playing : _instances)
        if (playing.isStarted && _desk.lies(playing.bus, bus)) stop(playing, how);
}

void SoundPlayback::remove(const SoundBank* bank) {
    for (Playing& playing : _instances) {
        if (!playing.event || playing.event->bank != bank) continue;
        leaveVoice(playing, 0);
        free(playing);
    }
}

size_t SoundPlayback::below(size_t count) { return size_t((random() + 1) / 2 * float(count)) % count; }

float SoundPlayback::random() {
    _seed ^= _seed << 13, _seed ^= _seed >> 17, _seed ^= _seed << 5;
    return float(int32_t(_seed)) * 0x1p-31f;
}
