#include <GLES3/gl3.h>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <pthread.h>
#include <unistd.h>

#include <mutex>
#include <set>
#include <string_view>

#include "engine/draw/device.h"
#include "engine/draw/graphics_capabilities.h"

namespace {
// While this exists, the software renderer's threads pause right after signalling that a frame is done. They then still
// hold the mutex that belongs to the signal (a condition variable).
class SlowSignals {
public:
    SlowSignals() { current = this; }
    ~SlowSignals() { current = nullptr; }

    int given = 0;
    int freedTooSoon = 0;  // signals that were destroyed before their thread had released the mutex

    static inline SlowSignals* current = nullptr;
    static inline std::mutex access;
    std::multiset<pthread_cond_t*> underWay;
};

bool drawsPictures() {
    char name[32] = "";
    pthread_getname_np(pthread_self(), name, sizeof name);
    return std::string_view(name).starts_with("llvmpipe");
}

template <class Function>
auto ofSystem(Function*, const char* name) {
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}
}  // namespace

// These two functions replace those of the C library, also for calls from the graphics driver.
extern "C" int pthread_cond_broadcast(pthread_cond_t* signal) noexcept {
    static const auto broadcast = ofSystem(pthread_cond_broadcast, "pthread_cond_broadcast");
    const int result = broadcast(signal);
    if (!SlowSignals::current || !drawsPictures()) return result;
    {
        const std::lock_guard lock(SlowSignals::access);
        if (!SlowSignals::current) return result;
        ++SlowSignals::current->given;
        SlowSignals::current->underWay.insert(signal);
    }
    usleep(3000);
    const std::lock_guard lock(SlowSignals::access);
    if (SlowSignals* slow = SlowSignals::current) slow->underWay.erase(slow->underWay.find(signal));
    return result;
}

extern "C" int pthread_cond_destroy(pthread_cond_t* signal) noexcept {
    static const auto destroy = ofSystem(pthread_cond_destroy, "pthread_cond_destroy");
    {
        const std::lock_guard lock(SlowSignals::access);
        if (SlowSignals* slow = SlowSignals::current) slow->freedTooSoon += int(slow->underWay.count(signal));
    }
    return destroy(signal);
}

static void draw(const Device& device, float red) {
    device.screen().bind();
    glClearColor(red, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glFlush();
}

TEST(LateUnlock, WhatTheDriverFreesIsNoLongerLocked) {
    const Device device(Device::Kind::Offscreen, 64, 64);
    ASSERT_TRUE(device.works());
    if (!GraphicsCapabilities::current().rendersInSoftware) GTEST_SKIP() << "a graphics card draws";
    SlowSignals slow;
    for (int i = 0; i < 6; ++i) {
        draw(device, 1);
        GLsync done = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
        while (glClientWaitSync(done, GL_SYNC_FLUSH_COMMANDS_BIT, 0) == GL_TIMEOUT_EXPIRED) usleep(100);
        glDeleteSync(done);
        // The next frames replace the finished one, so the driver frees its signal.
        draw(device, 0);
        draw(device, 1);
    }
    glFinish();
    EXPECT_GT(slow.given, 6);
    EXPECT_EQ(slow.freedTooSoon, 0);
}
