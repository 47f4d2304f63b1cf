#include "engine/base/all_cores.h"

#include <sched.h>

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/game.h"

int coreCount() {
    cpu_set_t cores;
    return sched_getaffinity(0, sizeof cores, &cores) == 0 ? CPU_COUNT(&cores) : 1;
}

// These threads help the game's own thread. They sleep in between, as starting new threads would take longer than most
// of the work.
class CoreThreads {
public:
    CoreThreads() : _threads(size_t(coreCount() - 1)) {
        for (std::thread& thread : _threads) thread = std::thread([this] { help(); });
    }

    ~CoreThreads() {
        {
            std::lock_guard lock(_mutex);
            _closes = true;
        }
        _begins.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }

    void add(CoreWork& work) {
        {
            std::lock_guard lock(_mutex);
            _open.push_back(&work);
        }
        for (size_t i = 0; i < std::min(work._count, _threads.size()); ++i) _begins.notify_one();
    }

    void remove(CoreWork& work) {
        std::unique_lock lock(_mutex);
        std::erase(_open, &work);  // a thread that wakes only now no longer finds this work
        _ends.wait(lock, [&work] { return work._helpers == 0; });
    }

private:
    // Returns the latest work that still has steps, as the game's thread waits for it first; null if there is none.
    CoreWork* next() const {
        const auto found =
            std::find_if(_open.rbegin(), _open.rend(), [](const CoreWork* each) { return each->hasSteps(); });
        return found == _open.rend() ? nullptr : *found;
    }

    void help() {
        std::unique_lock lock(_mutex);
        for (;;) {
            CoreWork* work = nullptr;
            _begins.wait(lock, [&] { return _closes || (work = next()); });
            if (_closes) return;
            ++work->_helpers;
            lock.unlock();
            work->takeSteps();
            lock.lock();
            if (--work->_helpers == 0) _ends.notify_one();
        }
    }

    std::mutex _mutex;
    std::condition_variable _begins, _ends;
    std::vector<CoreWork*> _open;
    bool _closes = false;
    std::vector<std::thread> _threads;
};

void CoreWork::begin(size_t count, Step step, const void* work) {
    static PerGame<std::shared_ptr<CoreThreads>> threads;
    if (!*threads) threads = std::make_shared<CoreThreads>();
    finish();
    _threads = *threads;
    _count = count;
    _step = step;
    _work = work;
    _next = 0;
    _threads->add(*this);
}

void CoreWork::takeSteps() {
    for (size_t i = _next++; i < _count; i = _next++) _step(_work, i);
}

void CoreWork::finish() {
    if (!_threads) return;
    takeSteps();
    std::exchange(_threads, nullptr)->remove(*this);
}
