#include "engine/base/all_cores.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/game.h"

namespace {
// Threads that help the game's own one, and sleep in between: to begin new ones takes longer than most of the work.
class Helpers {
public:
    Helpers() : _threads(std::max(1u, std::thread::hardware_concurrency()) - 1) {
        for (std::thread& thread : _threads) thread = std::thread([this] { help(); });
    }

    ~Helpers() {
        {
            std::lock_guard lock(_mutex);
            _closes = true;
        }
        _begins.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }

    void share(size_t count, CoreWork step, const void* work) {
        {
            std::lock_guard lock(_mutex);
            _count = count;
            _step = step;
            _work = work;
            _next = 0;
            _isOpen = true;
        }
        for (size_t i = 0; i < std::min(count - 1, _threads.size()); ++i) _begins.notify_one();
        takeSteps();
        std::unique_lock lock(_mutex);
        _isOpen = false;  // who wakes only now has come too late
        _ends.wait(lock, [this] { return _busy == 0; });
    }

private:
    void takeSteps() {
        for (size_t i = _next++; i < _count; i = _next++) _step(_work, i);
    }

    void help() {
        std::unique_lock lock(_mutex);
        for (;;) {
            _begins.wait(lock, [this] { return _closes || (_isOpen && _next < _count); });
            if (_closes) return;
            ++_busy;
            lock.unlock();
            takeSteps();
            lock.lock();
            if (--_busy == 0) _ends.notify_one();
        }
    }

    std::mutex _mutex;
    std::condition_variable _begins, _ends;
    size_t _count = 0;
    CoreWork _step = nullptr;
    const void* _work = nullptr;
    std::atomic<size_t> _next = 0;
    size_t _busy = 0;  // threads that take steps, without the game's own
    bool _isOpen = false, _closes = false;
    std::vector<std::thread> _threads;
};
}  // namespace

void onAllCores(size_t count, CoreWork step, const void* work) {
    if (count > 1) {
        static PerGame<std::shared_ptr<Helpers>> helpers;
        if (!*helpers) helpers = std::make_shared<Helpers>();
        helpers->get()->share(count, step, work);
    } else if (count == 1) {
        step(work, 0);
    }
}
