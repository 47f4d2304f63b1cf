#include "outside/DeviceClock.h"

#include <chrono>

#include "engine/base/scope.h"
#include "engine/platform/frame_pace.h"
#include "engine/platform/options.h"

DeviceClock::DeviceClock() = default;

DeviceClock::DeviceClock(int64_t utcTicks) : _beginning(utcTicks) {
    on(Game::current().phase(Phase::Input), [this] { _passed += Game::current().realFrameTime(); });
}

int64_t DeviceClock::UtcTicks() const {
    if (GoesWithFrames()) return _beginning + int64_t(_passed * TicksPerSecond);
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, TicksPerSecond>>;
    const auto since1970 = std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch());
    return SecondsBefore1970 * TicksPerSecond + since1970.count();
}

double DeviceClock::Seconds() const {
    if (GoesWithFrames()) return _passed;
    return secondsSinceBoot();
}

static int64_t beginningOf(const ProgramOptions& options) {
    return options.date ? (DeviceClock::SecondsBefore1970 + options.date) * DeviceClock::TicksPerSecond
                        : DeviceClock().UtcTicks();
}

SimulatedClock::SimulatedClock() : DeviceClock(beginningOf(*Inject<ProgramOptions>())) {}
