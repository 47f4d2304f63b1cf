#include "outside/notifications/LocalNotificationScheduler.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <sys/timerfd.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/game.h"
#include "engine/platform/events.h"
#include "engine/platform/window_events.h"
#include "outside/DeviceClock.h"

// Notifications that are overdue by more than this, for example after the computer has slept, are not shown, because
// they may be outdated.
static constexpr int64_t LongestDelayTicks = 15 * 60 * DeviceClock::TicksPerSecond;

LocalNotificationScheduler::LocalNotificationScheduler() {
    Display = _clock->GoesWithFrames() ? std::make_unique<RecordingNotificationDisplay>() : MakeDesktopDisplay();
    on(Game::current().phase(Phase::Input), &LocalNotificationScheduler::HandOverNews);
    on([this](const ProgramFocused& window) {
        // With a frame-driven clock there is no thread, so first handle the notifications that were due before the
        // focus changed.
        if (_clock->GoesWithFrames()) Step();
        _hasFocus = window.focused;
    });
}

LocalNotificationScheduler::~LocalNotificationScheduler() {
    end();
    if (!_thread.joinable()) return;
    _closesAll = true;  // closes all notifications, because clicking one would no longer do anything
    _isEnding = true;   // set last; otherwise the thread could exit before closing them
    Wake();
    _thread.join();
    close(_alarm);
}

Task<> LocalNotificationScheduler::Initialise(std::string, std::string, std::string) {
    if (_clock->GoesWithFrames()) {
        Connect();
    } else if (!_thread.joinable()) {
        _alarm = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
        _thread = std::thread([this] { Watch(); });
    }
    co_await until([this] { return _permission != NotificationPermission::NotRequested; });
}

void LocalNotificationScheduler::Connect() {
    _permission = Display->Connect() ? NotificationPermission::Allowed : NotificationPermission::Denied;
}

void LocalNotificationScheduler::Send(LocalNotification notification) {
    if (notification.FireUtcTicks < _clock->UtcTicks()) return;
    const std::lock_guard lock(_mutex);
    const auto place =
        std::ranges::upper_bound(_scheduled, notification.FireUtcTicks, {}, &LocalNotification::FireUtcTicks);
    _scheduled.insert(place, std::move(notification));
    Wake();
}

void LocalNotificationScheduler::CancelAllScheduled() {
    const std::lock_guard lock(_mutex);
    _scheduled.clear();
}

void LocalNotificationScheduler::CancelAllDisplayed() {
    _closesAll = true;
    Wake();
}

std::optional<LocalNotification> LocalNotificationScheduler::TakeOpeningNotification() {
    const std::lock_guard lock(_mutex);
    return std::exchange(_opening, std::nullopt);
}

std::vector<LocalNotification> LocalNotificationScheduler::Scheduled() const {
    const std::lock_guard lock(_mutex);
    return _scheduled;
}

void LocalNotificationScheduler::Wake() {
    if (_alarm >= 0) eventfd_write(_alarm, 1);
}

double LocalNotificationScheduler::SecondsToNext() const {
    const std::lock_guard lock(_mutex);
    if (_scheduled.empty()) return 0;
    return std::max(double(_scheduled.front().FireUtcTicks - _clock->UtcTicks()) / DeviceClock::TicksPerSecond, 0.001);
}

// The thread's main loop. Sleeps until a notification is due or clicked, or Wake is called. The timer keeps running
// while the computer is suspended.
void LocalNotificationScheduler::Watch() {
    Connect();
    if (_permission != NotificationPermission::Allowed) return;
    const int timer = timerfd_create(CLOCK_BOOTTIME, TFD_CLOEXEC);
    for (Step(); !_isEnding || _closesAll; Step()) {
        double whole;
        const double rest = std::modf(SecondsToNext(), &whole);
        const itimerspec due{.it_value = {time_t(whole), long(rest * 1e9)}};
        timerfd_settime(timer, 0, &due, nullptr);
        pollfd sources[] = {{_alarm, POLLIN, 0}, {timer, POLLIN, 0}, {Display->Descriptor(), POLLIN, 0}};
        poll(sources, std::size(sources), -1);
        eventfd_t count;
        eventfd_read(_alarm, &count);
    }
    close(timer);
}

void LocalNotificationScheduler::Step() {
    if (_permission != NotificationPermission::Allowed) return;
    while (true) {
        std::unique_lock lock(_mutex);
        if (_scheduled.empty() || _scheduled.front().FireUtcTicks > _clock->UtcTicks()) break;
        LocalNotification due = std::move(_scheduled.front());
        _scheduled.erase(_scheduled.begin());
        const bool isLate = _clock->UtcTicks() - due.FireUtcTicks > LongestDelayTicks;
        const bool isShown = !_hasFocus && !isLate;
        if (isShown) _received.push_back(due.IntentData);
        _hasNews = true;
        lock.unlock();
        if (isShown) _displayed[Display->Show(due)] = due;
        due.FireUtcTicks = _clock->UtcTicks() + due.RepeatTicks;
        if (due.RepeatTicks > 0) Send(std::move(due));
    }
    if (_closesAll.exchange(false)) {
        for (const auto& [number, notification] : std::exchange(_displayed, {})) Display->Close(number);
    }
    // Read the clicks last, because the calls above may have received some. Clicks on other programs' notifications
    // arrive too, and are ignored.
    for (const uint32_t number : Display->TakeClicks()) {
        const auto clicked = _displayed.extract(number);
        if (!clicked) continue;
        const std::lock_guard lock(_mutex);
        _opening = std::move(clicked.mapped());
        WindowEvents::raiseWindow();
    }
}

void LocalNotificationScheduler::HandOverNews() {
    if (_clock->GoesWithFrames()) Step();
    if (!_hasNews.exchange(false)) return;
    std::unique_lock lock(_mutex);
    const std::vector<std::string> received = std::exchange(_received, {});
    lock.unlock();
    for (const std::string& data : received) OnReceived(data);
}
