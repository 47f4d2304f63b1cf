#include "engine/base/game.h"

#include "engine/base/error.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/scene/scene_updates.h"

static Game* current = nullptr;

Game::Game() : _sceneUpdates(*new SceneUpdates) {
    if (::current) throw Error("there is a game already");
    ::current = this;
    ++_serial;
}

Game::~Game() {
    delete &_sceneUpdates;
    while (!_used.empty()) {
        const Used last = _used.back();
        _used.pop_back();
        last.reset(last.variable);
    }
    ::current = nullptr;
}

void Game::atEnd(void* variable, void (*reset)(void* variable)) {
    if (::current) ::current->_used.push_back({variable, reset});
}

Game& Game::current() {
    if (!::current) throw Error("there is no game");
    return *::current;
}

void Game::pass(Phase phase) { _phases[int(phase)](); }

void Game::frame(double seconds) {
    _realFrameTime = seconds;
    _frameTime = seconds * timeScale;
    _time += _frameTime;
    _realTime += seconds;
    pass(Phase::Input);
    resume(_waiting);
    for (size_t i = 0; i < _scopes.size(); ++i) _scopes[i]->tick();
    pass(Phase::Update);
    _sceneUpdates.update();
    pass(Phase::Animate);
    pass(Phase::LateUpdate);
    _sceneUpdates.lateUpdate();
    pass(Phase::Draw);
    resume(_waitingForEnd);
    pass(Phase::End);
    _sceneUpdates.freeDestroyed();
}

void Game::run(double seconds) {
    for (const double end = _realTime + seconds - 1e-9; _realTime < end;) frame(1.0 / 60);
}

// Resumes the tasks whose wait is over. Tasks added to the list during this call are not checked until the next frame.
void Game::resume(std::vector<WaitingTask>& waiting) {
    const size_t count = waiting.size();
    for (size_t i = 0; i < count; ++i) {
        const WaitingTask task = waiting[i];
        if (!task.life.going()) continue;
        try {
            if (task.frame->_wait && !task.frame->_wait->over()) continue;
        } catch (...) {
            task.frame->_error = std::current_exception();  // rethrown in the coroutine when it resumes
        }
        waiting[i].life = {};
        if (task.life.going()) task.frame->resume();
    }
    std::erase_if(waiting, [](const WaitingTask& task) { return !task.life.going(); });
}
