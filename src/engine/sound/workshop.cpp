#include "engine/sound/workshop.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/sound/performance.h"

struct SoundWorkshop::State {
    std::mutex mutex;
    std::condition_variable changed;
    std::vector<std::unique_ptr<SoundPerformance>> waiting;
    std::atomic<int> unfinished = 0;
    bool closes = false;
    std::thread thread;

    void work();
};

SoundWorkshop::SoundWorkshop() : _state(new State) {}

SoundWorkshop::~SoundWorkshop() {
    if (!_state->thread.joinable()) return;
    {
        std::lock_guard lock(_state->mutex);
        _state->closes = true;
    }
    _state->changed.notify_all();
    _state->thread.join();
}

void SoundWorkshop::add(std::unique_ptr<SoundPerformance> performance) {
    if (!_state->thread.joinable()) _state->thread = std::thread([state = _state.get()] { state->work(); });
    {
        std::lock_guard lock(_state->mutex);
        _state->waiting.push_back(std::move(performance));
        ++_state->unfinished;
    }
    _state->changed.notify_all();
}

bool SoundWorkshop::isBusy() const { return _state->unfinished > 0; }

void SoundWorkshop::wait() {
    std::unique_lock lock(_state->mutex);
    _state->changed.wait(lock, [&] { return _state->unfinished == 0; });
}

void SoundWorkshop::State::work() {
    std::unique_lock lock(mutex);
    for (;;) {
        changed.wait(lock, [&] { return closes || !waiting.empty(); });
        if (closes) return;
        const auto shortest = std::min_element(waiting.begin(), waiting.end(), [](const auto& a, const auto& b) {
            return a->sample()->frames < b->sample()->frames;
        });
        std::unique_ptr<SoundPerformance> performance = std::move(*shortest);
        waiting.erase(shortest);
        lock.unlock();
        performance->playOn();
        const bool ended = performance->ended();
        if (ended) performance.reset();
        lock.lock();
        if (!ended) {
            waiting.push_back(std::move(performance));
        } else if (--unfinished == 0) {
            changed.notify_all();
        }
    }
}
