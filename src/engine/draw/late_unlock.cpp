#include <dlfcn.h>
#include <pthread.h>
#include <unistd.h>

#include <cerrno>

static constexpr int patience = 50'000;  // naps of 0.1 ms; limited, as some libraries destroy a mutex that stays locked

// Mesa's renderer in software frees a picture's mutex as soon as its other thread has said that the picture is done.
// That thread may not have unlocked the mutex yet, and would then write into memory that belongs to somebody else. The
// driver finds this function before that of the C library, and so waits until the mutex is free.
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
