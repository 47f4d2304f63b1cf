#pragma once
#include <atomic>
#include <cstddef>
#include <memory>

// Returns how many cores of the processor this program may use.
int coreCount();

// Shares out steps among several threads; each step is done once. A step must not change what another step uses, and
// must not start a ParallelJob of its own.
class ParallelJob {
public:
    using Step = void (*)(const void* work, size_t index);

    ParallelJob() = default;
    ParallelJob(const ParallelJob&) = delete;
    ~ParallelJob() { finish(); }
    // Lets other threads begin with work(0) to work(count - 1), while the caller goes on. `work` must live until
    // finish() returns.
    template <class Work>
    void begin(size_t count, const Work& work) {
        begin(count, [](const void* work, size_t index) { (*static_cast<const Work*>(work))(index); }, &work);
    }
    void finish();  // helps with the steps that are left, and returns when all are done

private:
    friend class ThreadPool;
    void begin(size_t count, Step step, const void* work);
    bool hasSteps() const { return _next < _count; }
    void takeSteps();

    std::shared_ptr<class ThreadPool> _threads;  // null while the job is not under way
    size_t _count = 0;
    Step _step = nullptr;
    const void* _work = nullptr;
    std::atomic<size_t> _next = 0;
    size_t _helpers = 0;  // threads that take steps, not counting the game's own
};

// Does work(0) to work(count - 1) side by side, and returns when all of it is done.
template <class Work>
void parallelFor(size_t count, const Work& work) {
    if (count == 1) return work(0);
    ParallelJob job;
    if (count > 1) job.begin(count, work);
}
