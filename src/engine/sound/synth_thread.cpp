#include "engine/sound/synth_thread.h"

#include <algorithm>
#include <chrono>
#include <climits>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/sound/score_synth.h"

// How often the synth thread checks whether a long loop needs more sound. The mixer does not notify it.
static constexpr std::chrono::milliseconds betweenLooks(2000);

struct SoundSynthThread::State {
    std::mutex mutex;
    std::condition_variable changed;
    std::vector<std::unique_ptr<ScoreSynth>> waiting;
    bool works = false, closes = false, isSuspended = false;
    std::atomic<bool> isBusy = false;
    std::thread thread;

    void work();
    bool hasWork() const {
        return works || std::ranges::any_of(waiting, [](const auto& each) { return !each->isAhead(); });
    }
};

SoundSynthThread::SoundSynthThread() : _state(new State) {}

SoundSynthThread::~SoundSynthThread() {
    if (!_state->thread.joinable()) return;
    {
        std::lock_guard lock(_state->mutex);
        _state->closes = true;
    }
    _state->changed.notify_all();
    _state->thread.join();
}

void SoundSynthThread::add(std::unique_ptr<ScoreSynth> synth) {
    if (!_state->thread.joinable()) _state->thread = std::thread([state = _state.get()] { state->work(); });
    {
        std::lock_guard lock(_state->mutex);
        _state->waiting.push_back(std::move(synth));
        _state->isBusy = true;
    }
    _state->changed.notify_all();
}

bool SoundSynthThread::isBusy() const { return _state->isBusy; }

void SoundSynthThread::wait() {
    std::unique_lock lock(_state->mutex);
    if (!_state->hasWork()) return;
    _state->changed.notify_all();
    _state->changed.wait(lock, [&] { return !_state->hasWork(); });
}

void SoundSynthThread::suspend(bool isSuspended) {
    {
        std::lock_guard lock(_state->mutex);
        _state->isSuspended = isSuspended;
    }
    _state->changed.notify_all();
}

void SoundSynthThread::State::work() {
    const auto length = [](const auto& each) { return each->isAhead() ? INT_MAX : each->sample()->frames; };
    std::unique_lock lock(mutex);
    while (!closes) {
        std::erase_if(waiting, [](const auto& each) { return each->isForgotten(); });
        const auto shortest = std::ranges::min_element(waiting, {}, length);
        if (shortest == waiting.end() || (*shortest)->isAhead()) {
            isBusy = false;
            changed.notify_all();
            if (waiting.empty() || isSuspended)
                changed.wait(lock);
            else
                changed.wait_for(lock, betweenLooks);
            continue;
        }
        std::unique_ptr<ScoreSynth> synth = std::move(*shortest);
        waiting.erase(shortest);
        works = true;
        lock.unlock();
        synth->render();
        if (synth->ended()) synth.reset();
        lock.lock();
        works = false;
        if (synth) waiting.push_back(std::move(synth));
    }
}
