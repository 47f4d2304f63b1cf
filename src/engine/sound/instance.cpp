#include "engine/scene/scene.h"
#include "engine/sound/playback.h"

template <class Change>
SoundResult SoundBus::change(Change change) {
    if (!_playback) return SoundResult::NoSuchBus;
    change(_playback->desk().bus(_index));
    _playback->refreshAll();
    return SoundResult::Ok;
}

SoundResult SoundBus::setVolume(float volume) {
    return change([&](SoundDesk::Bus& bus) { bus.volume = volume; });
}
SoundResult SoundBus::setMuted(bool muted) {
    return change([&](SoundDesk::Bus& bus) { bus.isMuted = muted; });
}
SoundResult SoundBus::setPaused(bool paused) {
    return change([&](SoundDesk::Bus& bus) { bus.isPaused = paused; });
}
SoundResult SoundBus::stopAll(SoundStop how) {
    if (!_playback) return SoundResult::NoSuchBus;
    _playback->stopBus(_index, how);
    return SoundResult::Ok;
}

SoundInstance::Playing* SoundInstance::find() const {
    if (!_playback) return nullptr;
    Playing& playing = _playback->at(_place);
    return playing.generation == _generation ? &playing : nullptr;
}

template <class Change>
SoundResult SoundInstance::change(Change change) {
    Playing* playing = find();
    if (!playing) return SoundResult::InstanceEnded;
    change(*playing);
    _playback->refresh(*playing);
    return SoundResult::Ok;
}

SoundResult SoundInstance::start() {
    Playing* playing = find();
    return playing ? _playback->start(*playing) : SoundResult::InstanceEnded;
}
SoundResult SoundInstance::stop(SoundStop how) {
    return change([&](Playing& playing) { _playback->stop(playing, how); });
}
SoundResult SoundInstance::release() {
    return change([&](Playing& playing) { _playback->release(playing); });
}

SoundState SoundInstance::state() const {
    const Playing* playing = find();
    if (!playing || !playing->isStarted) return SoundState::Stopped;
    return playing->isStopping ? SoundState::Stopping : SoundState::Playing;
}

SoundResult SoundInstance::setVolume(float volume) {
    return change([&](Playing& playing) { playing.volume = volume; });
}
SoundResult SoundInstance::setPitch(float factor) {
    return change([&](Playing& playing) { playing.pitch = factor; });
}
SoundResult SoundInstance::setPaused(bool paused) {
    return change([&](Playing& playing) { playing.isPaused = paused; });
}
SoundResult SoundInstance::setTimeline(double seconds) {
    return change([&](Playing& playing) { _playback->setTimeline(playing, seconds); });
}
double SoundInstance::timeline() const {
    const Playing* playing = find();
    return playing ? _playback->timeline(*playing) : 0;
}
SoundResult SoundInstance::setParameter(std::string_view name, float value) {
    Playing* playing = find();
    return playing ? _playback->setParameter(*playing, name, value) : SoundResult::InstanceEnded;
}

SoundResult SoundInstance::setPosition(Vec3 position) {
    return change([&](Playing& playing) {
        playing.attachedTo = {};
        playing.position = position;
    });
}
SoundResult SoundInstance::attach(const SceneObject& object) {
    return change([&](Playing& playing) {
        playing.attachedTo = &object;
        playing.position = object.position();
    });
}
