#include "engine/base/parallel_for.h"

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

// Worker threads that help the game's main thread with its ParallelJobs. They sleep between jobs instead of being
// started for each one.
class ThreadPool {
public:
    ThreadPool() : _threads(size_t(coreCount() - 1)) {
        for (std::thread& thread : _threads) thread = std::thread([this] { help(); });
    }

    ~ThreadPool() {
        {
            std::lock_guard lock(_mutex);
            _closes = true;
        }
        _begins.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }

    void add(ParallelJob& job) {
        {
            std::lock_guard lock(_mutex);
            _open.push_back(&job);
        }
        for (size_t i = 0; i < std::min(job._count, _threads.size()); ++i) _begins.notify_one();
    }

    void remove(ParallelJob& job) {
        std::unique_lock lock(_mutex);
        std::erase(_open, &job);  // a thread that wakes up late no longer finds this job
        _ends.wait(lock, [&job] { return job._helpers == 0; });
    }

private:
    // Returns the most recent job that still has steps, because the main thread usually waits for that one first.
    // Returns null if there is none.
    ParallelJob* next() const {
        const auto found =
            std::find_if(_open.rbegin(), _open.rend(), [](const ParallelJob* each) { return each->hasSteps(); });
        return found == _open.rend() ? nullptr : *found;
    }

    void help() {
        std::unique_lock lock(_mutex);
        for (;;) {
            ParallelJob* job = nullptr;
            _begins.wait(lock, [&] { return _closes || (job = next()); });
            if (_closes) return;
            ++job->_helpers;
            lock.unlock();
            job->takeSteps();
            lock.lock();
            if (--job->_helpers == 0) _ends.notify_one();
        }
    }

    std::mutex _mutex;
    std::condition_variable _begins, _ends;
    std::vector<ParallelJob*> _open;
    bool _closes = false;
    std::vector<std::thread> _threads;
};

void ParallelJob::begin(size_t count, Step step, const void* work) {
    static PerGame<std::shared_ptr<ThreadPool>> threads;
    if (!*threads) threads = std::make_shared<ThreadPool>();
    finish();
    _threads = *threads;
    _count = count;
    _step = step;
    _work = work;
    _next = 0;
    _threads->add(*this);
}

void ParallelJob::takeSteps() {
    for (size_t i = _next++; i < _count; i = _next++) _step(_work, i);
}

void ParallelJob::finish() {
    if (!_threads) return;
    takeSteps();
    std::exchange(_threads, nullptr)->remove(*this);
}
