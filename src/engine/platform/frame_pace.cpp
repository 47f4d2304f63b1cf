#include "engine/platform/frame_pace.h"

#include <SDL_events.h>
#include <SDL_timer.h>

#include <algorithm>
#include <ctime>

static constexpr double longestFrame = 1.0 / 3;  // seconds; longer frame times are clamped, so that nothing jumps
static constexpr double longestGap = 2;
static constexpr double secondsUntilRest = 6, secondsUntilLeftAlone = 60;
static constexpr double longestBan = 5 * 60;
static constexpr int restingRate = 30, leftAloneRate = 20, unfocusedRate = 10;

double secondsSinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// `touched` and `news` are timestamps from Game::realTime.
struct Rest::State {
    double touched = 0, news = 0;
    int bans = 0;
    bool hasFocus = true, isOn = false;
};

Rest::State& Rest::state() {
    static PerGame<State> state;
    return state;
}

void Rest::endByTouch() { state().touched = Game::current().realTime(); }
void Rest::endByNews() { state().news = Game::current().realTime(); }
void Rest::setFocus(bool hasFocus) { state().hasFocus = hasFocus; }
bool Rest::isOn() { return state().isOn; }

int Rest::frameRate() {
    const State& now = state();
    const double time = Game::current().realTime(), untouched = time - now.touched;
    if (untouched < secondsUntilRest) return targetFrameRate;
    if (!now.hasFocus) return std::min(*targetFrameRate, unfocusedRate);
    const bool isBanned = now.bans && untouched < longestBan;
    if (isBanned || time - now.news < secondsUntilRest) return targetFrameRate;
    return std::min(*targetFrameRate, untouched < secondsUntilLeftAlone ? restingRate : leftAloneRate);
}

Rest::Ban::Ban() { ++state().bans; }
Rest::Ban::~Ban() { --state().bans; }

void FramePace::restart() { _last = _due = secondsSinceBoot(); }

// Waits until the next frame is due. While the frame rate is lowered, any event, such as a touch, ends the wait early.
void FramePace::waitUntilDue() {
    const auto left = [](double due) { return std::max(0, int((due - secondsSinceBoot()) * 1000)); };
    const int rate = Rest::frameRate();
    const double earliest = _due + 1.0 / targetFrameRate;
    _due += 1.0 / rate;
    SDL_Delay(Uint32(left(earliest)));
    Rest::state().isOn = rate < targetFrameRate;
    if (Rest::isOn() && left(_due) && SDL_WaitEventTimeout(nullptr, left(_due))) _due = secondsSinceBoot();
    // Do not make up for late frames: either the display limits the frame rate, or the computer is too slow.
    _due = std::max(_due, secondsSinceBoot() - 0.001);
}

double FramePace::nextFrame() {
    waitUntilDue();
    const double before = _last;
    _last = secondsSinceBoot();
    _stoodStill = _last - before > longestGap;
    return std::min(_last - before, longestFrame);
}
