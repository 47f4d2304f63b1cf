#include <dlfcn.h>
#include <pthread.h>
#include <unistd.h>

#include <cerrno>

static constexpr int patience = 50'000;  // sleeps of 0.1 ms; limited because some libraries destroy locked mutexes

// Works around a race in Mesa's software renderer, which destroys a mutex as soon as its worker thread has signalled
// that an image is done. The worker may not have unlocked the mutex yet, and would then write to freed memory. This
// function overrides that of the C library, and first waits until the mutex is unlocked.
extern "C" int pthread_mutex_destroy(pthread_mutex_t* mutex) noexcept {
    static const auto destroy = reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
    int state = pthread_mutex_trylock(mutex);
    for (int nap = 0; state == EBUSY && nap < patience; ++nap) {
        usleep(100);
        state = pthread_mutex_trylock(mutex);
    }
    if (state == 0) pthread_mutex_unlock(mutex);
    return destroy(mutex);
}
