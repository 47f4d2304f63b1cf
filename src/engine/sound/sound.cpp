#include "engine/sound/sound.h"

#include <algorithm>
#include <chrono>
#include <random>
#include <thread>
#include <utility>

#include "engine/base/game.h"
#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/sound/device.h"
#include "engine/sound/playback.h"
#include "engine/sound/synth_thread.h"

struct SoundSystem::State {
    struct PendingBank {
        std::string name;
        std::optional<std::string> text;  // if unset, `name` is the address of a content file
    };

    explicit State(SoundOutput wanted)
        : device(wanted == SoundOutput::Device ? new SoundDevice(mixer) : nullptr),
          output(device && !device->works() ? SoundOutput::Silence : wanted),
          library(output == SoundOutput::Silence ? nullptr : &synthThread),
          playback(library, desk, mixer, wanted == SoundOutput::Device ? std::random_device()() | 1 : 1) {}
    ~State() { device.reset(); }  // close the device first: its thread plays samples that the members below own

    void read(PendingBank bank);
    void pass(double seconds);
    void keepDevice(double seconds);

    SoundMixer mixer;
    std::unique_ptr<SoundDevice> device;
    SoundOutput output;
    SoundSynthThread synthThread;
    SoundLibrary library;
    SoundDesk desk;
    SoundPlayback playback;
    std::vector<PendingBank> pending;
    double now = 0, dueFrames = 0, sinceLoss = 0;
    std::vector<float> tape;
};

SoundSystem::SoundSystem(SoundOutput output) : _state(new State(output)) {
    on(Game::current().phase(Phase::End), &SoundSystem::update);
}

SoundSystem::~SoundSystem() {
    end();
    delete _state;
}

void SoundSystem::update() {
    const double seconds = Game::current().realFrameTime();
    State& s = *_state;
    if (!s.pending.empty()) {
        s.read(std::move(s.pending.front()));
        s.pending.erase(s.pending.begin());
    }
    s.playback.update(s.now += seconds);
    if (s.output == SoundOutput::Device) s.keepDevice(seconds);
    if (s.output != SoundOutput::Device || !s.device->works()) s.pass(seconds);
}

// Reopens the device once it has been lost for a few seconds, which gives a sound server time to restart. A failed
// attempt may block the frame for a tenth of a second, so there is a long delay before the next one.
void SoundSystem::State::keepDevice(double seconds) {
    constexpr double patience = 5, betweenTries = 30;
    sinceLoss = device->isLost() ? sinceLoss + seconds : 0;
    if (sinceLoss < patience) return;
    sinceLoss = patience - betweenTries;
    device->close();
    device->open();
}

// Advances playback by this many seconds. Only needed while no device is open.
void SoundSystem::State::pass(double seconds) {
    dueFrames += seconds * SoundSample::rate;
    const int frames = int(dueFrames);
    dueFrames -= frames;
    if (output != SoundOutput::Tape) return mixer.skip(frames);
    for (int rest = frames; rest > 0;) {
        // Long loops are synthesised only a few seconds ahead, so mix at most one second at a time.
        const int count = std::min(rest, SoundSample::rate);
        synthThread.wait();
        tape.resize(tape.size() + size_t(count) * 2);
        mixer.mix(tape.data() + tape.size() - size_t(count) * 2, count);
        rest -= count;
    }
}

void SoundSystem::loadBank(std::string address) { _state->pending.push_back({std::move(address), {}}); }
void SoundSystem::loadBank(std::string name, std::string text) {
    _state->pending.push_back({std::move(name), std::move(text)});
}

void SoundSystem::State::read(PendingBank bank) {
    if (library.findBank(bank.name)) return;
    Json json;
    std::string error;
    if (!bank.text) {
        if (!ContentFiles::readJson(bank.name, json)) return;
    } else if (!Json::parse(*bank.text, json, error)) {
        return logError("{}: {}", bank.name, error);
    }
    desk.add(library.add(std::move(bank.name), json));
}

SoundResult SoundSystem::unloadBank(std::string_view name) {
    const SoundBank* bank = _state->library.findBank(name);
    if (!bank) return SoundResult::NoSuchBank;
    _state->playback.remove(bank);
    _state->library.remove(bank);
    return SoundResult::Ok;
}

bool SoundSystem::hasBank(std::string_view name) const { return _state->library.findBank(name); }
bool SoundSystem::isLoadingBanks() const { return !_state->pending.empty(); }
bool SoundSystem::isLoadingSamples() const { return _state->synthThread.isBusy(); }

std::optional<SoundEvent> SoundSystem::event(SoundId id) const {
    const LoadedSoundEvent* found = _state->library.find(id);
    if (!found) return {};
    return SoundEvent{found->id, _state->library.seconds(*found), found->settings->loops()};
}

SoundInstance SoundSystem::create(SoundId event) {
    LoadedSoundEvent* found = _state->library.find(event);
    if (!found) {
        logWarning("There is no sound '{}'", event.path());
        return {};
    }
    const unsigned place = _state->playback.create(*found);
    onCreated(event);
    return {&_state->playback, place, _state->playback.at(place).generation};
}

SoundResult SoundSystem::play(SoundId event, Vec3 position) {
    if (!event) return SoundResult::Ok;
    SoundInstance instance = create(event);
    instance.setPosition(position);
    return playOnce(instance);
}

SoundResult SoundSystem::play(SoundId event, const SceneObject& attachedTo) {
    if (!event) return SoundResult::Ok;
    SoundInstance instance = create(event);
    instance.attach(attachedTo);
    return playOnce(instance);
}

SoundResult SoundSystem::playOnce(SoundInstance instance) {
    if (!instance) return SoundResult::NoSuchEvent;
    const SoundResult result = instance.start();
    instance.release();
    return result;
}

SoundResult SoundSystem::setParameter(std::string_view name, float value) {
    SoundParameter* parameter = _state->desk.parameter(name);
    if (!parameter) return SoundResult::NoSuchParameter;
    if (std::exchange(parameter->value, value) != value) _state->playback.answerParameters();
    return SoundResult::Ok;
}

SoundResult SoundSystem::setParameter(std::string_view name, std::string_view label) {
    const SoundParameter* parameter = _state->desk.parameter(name);
    if (!parameter) return SoundResult::NoSuchParameter;
    const auto found = std::find(parameter->labels.begin(), parameter->labels.end(), label);
    if (found == parameter->labels.end()) return SoundResult::NoSuchLabel;
    return setParameter(name, float(found - parameter->labels.begin()));
}

SoundBus SoundSystem::bus(std::string_view path) {
    const int index = _state->desk.find(path);
    return index < 0 ? SoundBus() : SoundBus(&_state->playback, index);
}

void SoundSystem::setListener(Vec3 position) { _state->playback.setListener(position); }
void SoundSystem::suspend() {
    _state->mixer.suspend(true);
    _state->synthThread.suspend(true);
    if (_state->output != SoundOutput::Device) return;
    // Keep the device open until the sound has faded out. Nobody notices this delay, because the game is already
    // paused.
    std::this_thread::sleep_for(std::chrono::milliseconds(30));
    _state->device->close();
}

void SoundSystem::resume() {
    _state->mixer.suspend(false);
    _state->synthThread.suspend(false);
    if (_state->output != SoundOutput::Device) return;
    _state->device->open();
}

const std::vector<float>& SoundSystem::tape() const { return _state->tape; }
