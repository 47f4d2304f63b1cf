#pragma once
#include <atomic>
#include <cstddef>
#include <memory>

// Returns how many cores of the processor this program may use.
int coreCount();

// Shares out steps among several threads; each step is done once. A step must not change what another step uses, and
// must not start a CoreWork of its own.
class CoreWork {
public:
    using Step = void (*)(const void* work, size_t index);

    CoreWork() = default;
    CoreWork(const CoreWork&) = delete;
    ~CoreWork() { finish(); }
    // Lets other threads begin with work(0) to work(count - 1), while the caller goes on. `work` must live until
    // finish() returns.
    template <class Work>
    void begin(size_t count, const Work& work) {
        begin(count, [](const void* work, size_t index) { (*static_cast<const Work*>(work))(index); }, &work);
    }
    void finish();  // helps with the steps that are left, and returns when all are done

private:
    friend class CoreThreads;
    void begin(size_t count, Step step, const void* work);
    bool hasSteps() const { return _next < _count; }
    void takeSteps();

    std::shared_ptr<class CoreThreads> _threads;  // null while no work is under way
    size_t _count = 0;
    Step _step = nullptr;
    const void* _work = nullptr;
    std::atomic<size_t> _next = 0;
    size_t _helpers = 0;  // threads that take steps, not counting the game's own
};

// Does work(0) to work(count - 1) side by side, and returns when all of it is done.
template <class Work>
void onAllCores(size_t count, const Work& work) {
    if (count == 1) return work(0);
    CoreWork shared;
    if (count > 1) shared.begin(count, work);
}
