#pragma once
#include <vector>

#include "engine/base/callback.h"

class SceneUpdates;
class Scope;
class TaskFrame;

struct WaitingTask {
    TaskFrame* frame = nullptr;
    Life life;
};

// The phases of a frame, in order. Between Input and Update, waiting tasks resume and then the scopes tick.
enum class Phase { Input, Update, Animate, LateUpdate, Draw, End };

// The running game. Tracks the game time and runs the frames. Created by the program or a test; only one Game can exist
// at a time.
class Game {
public:
    Game();
    ~Game();
    Game(const Game&) = delete;
    static Game& current();
    static unsigned serial() { return _serial; }  // how many Games this process has created so far

    void frame(double seconds);
    // Simulates this many seconds without waiting, in frames of 1/60 s.
    void run(double seconds);

    // Returns the event that is raised in this phase of every frame: on(game.phase(Phase::Draw), &Screen::layOut).
    Event<>& phase(Phase phase) { return _phases[int(phase)]; }

    double timeScale = 1;
    double time() const { return _time; }            // seconds since the game's start, scaled by timeScale
    double frameTime() const { return _frameTime; }  // seconds of this frame, scaled by timeScale
    double realTime() const { return _realTime; }    // seconds since the game's start, not scaled
    double realFrameTime() const { return _realFrameTime; }
    SceneUpdates& sceneUpdates() { return _sceneUpdates; }

private:
    static inline unsigned _serial = 0;
    template <class T>
    friend class PerGame;
    friend class Scope;
    friend class TaskFrame;
    void pass(Phase phase);
    void resume(std::vector<WaitingTask>& waiting);
    static void atEnd(void* variable, void (*reset)(void* variable));

    double _time = 0, _frameTime = 0, _realTime = 0, _realFrameTime = 0;
    SceneUpdates& _sceneUpdates;
    std::vector<Scope*> _scopes;  // the scopes without a parent
    std::vector<WaitingTask> _waiting, _waitingForEnd;
    Event<> _phases[int(Phase::End) + 1];
    struct Used {
        void* variable;
        void (*reset)(void* variable);
    };
    std::vector<Used> _used;  // the PerGame variables that this game has used
};

// A static variable that starts with its initial value in each Game, and is reset when the Game ends:
//     static inline PerGame<bool> CameraScrolling = false;
template <class T>
class PerGame {
public:
    PerGame() = default;
    PerGame(T initial) : _initial(initial), _value(initial) {}
    T& get() const {
        if (_game != Game::serial()) {
            _game = Game::serial();
            _value = _initial;  // the value may have been changed while there was no game
            Game::atEnd(const_cast<PerGame*>(this), [](void* self) {
                static_cast<PerGame*>(self)->_value = static_cast<PerGame*>(self)->_initial;
            });
        }
        return _value;
    }
    operator T&() const { return get(); }
    T& operator*() const { return get(); }
    T* operator->() const { return &get(); }
    PerGame& operator=(T value) {
        get() = static_cast<T&&>(value);
        return *this;
    }

private:
    T _initial{};
    mutable T _value{};
    mutable unsigned _game = 0;
};
