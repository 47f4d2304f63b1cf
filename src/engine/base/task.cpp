#include "engine/base/task.h"

#include <cxxabi.h>

#include <cstdlib>
#include <typeinfo>
#include <utility>

#include "engine/base/error.h"
#include "engine/base/log.h"

TaskFrame::TaskFrame(LivingObject& owner, std::coroutine_handle<> coroutine) : _coroutine(coroutine), _owner(&owner) {
    if (owner.ended()) {
        _cancelled = true;
        _life.end();
        return;
    }
    _next = owner._tasks;
    _link = &owner._tasks;
    if (_next) _next->_link = &_next;
    owner._tasks = this;
}

TaskFrame::~TaskFrame() {
    leaveOwner();
    _life.end();
    _life.free();
}

void TaskFrame::leaveOwner() {
    if (!_link) return;
    *_link = _next;
    if (_next) _next->_link = _link;
    _link = nullptr;
}

void TaskFrame::cancel() {
    leaveOwner();
    _life.end();
    _cancelled = true;
    if (_done) report();
    if (_running) return;
    const WaitingTask waiter = _waiter;
    _coroutine.destroy();
    if (!waiter.life.going()) return;
    waiter.frame->_wait = nullptr;
    Game::current()._waiting.push_back(waiter);  // the waiter gets a Cancelled exception, at most one frame later
}

void TaskFrame::detach() {
    _detached = true;
    if (!_done) return;
    report();
    _coroutine.destroy();
}

bool TaskFrame::suspend() {
    _running = false;
    if (!_cancelled) return true;
    cancel();
    return false;
}

void TaskFrame::waitFor(WaitCondition& wait) {
    _wait = &wait;
    Game& game = Game::current();
    (wait.atFrameEnd ? game._waitingForEnd : game._waiting).push_back({this, _life});
}

void TaskFrame::checkUnawaited() const {
    if (_waiter.life.going()) throw Error("a task is awaited by two");
}

void TaskFrame::resume() {
    _running = true;
    _coroutine.resume();
}

std::coroutine_handle<> TaskFrame::finished() {
    _running = false;
    _done = true;
    leaveOwner();
    if (_cancelled) {
        cancel();
    } else if (_waiter.life.going()) {
        TaskFrame* waiter = std::exchange(_waiter, {}).frame;
        waiter->_running = true;
        return waiter->_coroutine;
    } else if (_detached) {
        report();
        _coroutine.destroy();
    }
    return std::noop_coroutine();
}

void TaskFrame::failed() {
    _error = std::current_exception();
    _failedClass = typeid(*_owner).name();
}

void TaskFrame::rethrow() {
    if (_error) std::rethrow_exception(std::exchange(_error, nullptr));
}

// Logs the error of a task that nobody awaited.
void TaskFrame::report() {
    if (!_error) return;
    char* name = abi::__cxa_demangle(_failedClass, nullptr, nullptr, nullptr);
    try {
        rethrow();
    } catch (const Cancelled&) {
    } catch (const std::exception& error) {
        logException(error, name);
    } catch (...) {
        logError("[{}] an unknown error", name);
    }
    std::free(name);
}

static double timeOfGame(bool isReal) { return isReal ? Game::current().realTime() : Game::current().time(); }

WaitForSeconds::WaitForSeconds(double seconds, bool isReal) : isReal(isReal), due(timeOfGame(isReal) + seconds) {}

bool WaitForSeconds::over() { return timeOfGame(isReal) >= due - 1e-9; }
