#pragma once
#include <atomic>
#include <cstddef>
#include <memory>

// Returns the number of CPU cores that this program may use.
int coreCount();

// Splits work into steps that run on several threads, each step once. A step must not modify data that another step
// uses, and must not start a ParallelJob itself.
class ParallelJob {
public:
    using Step = void (*)(const void* work, size_t index);

    ParallelJob() = default;
    ParallelJob(const ParallelJob&) = delete;
    ~ParallelJob() { finish(); }
    // Queues work(0) to work(count - 1) for the worker threads, so that the caller can continue. `work` must stay alive
    // until finish() returns.
    template <class Work>
    void begin(size_t count, const Work& work) {
        begin(count, [](const void* work, size_t index) { (*static_cast<const Work*>(work))(index); }, &work);
    }
    void finish();  // runs the remaining steps together with the workers, and returns when all are done

private:
    friend class ThreadPool;
    void begin(size_t count, Step step, const void* work);
    bool hasSteps() const { return _next < _count; }
    void takeSteps();

    std::shared_ptr<class ThreadPool> _threads;  // null before begin() and after finish()
    size_t _count = 0;
    Step _step = nullptr;
    const void* _work = nullptr;
    std::atomic<size_t> _next = 0;
    size_t _helpers = 0;  // the number of worker threads that are running steps of this job
};

// Runs work(0) to work(count - 1) in parallel, and returns when all are done.
template <class Work>
void parallelFor(size_t count, const Work& work) {
    if (count == 1) return work(0);
    ParallelJob job;
    if (count > 1) job.begin(count, work);
}
