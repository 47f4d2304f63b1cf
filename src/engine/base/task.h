#pragma once
#include <coroutine>
#include <exception>
#include <optional>
#include <string_view>

#include "engine/base/living_object.h"
#include "engine/base/pool_allocated.h"

// Coroutines that the game resumes in its frames.
//
//     Task<> GameController::Start() {
//         Task<> save = _saves->Load();                    // starts at once and runs concurrently
//         if (!co_await within(3, _backend->Connect())) …  // after 3 s, the task is cancelled and the result is false
//         co_await save;
//         run(_clock->Set());                              // fire and forget
//         co_await until([&] { return AllLoaded(); });
//         co_await seconds(0.25);
//     }
//
// A coroutine belongs to the living object that it is called on or, if it is not a member function, to its first
// parameter. When that object ends, the coroutine is cancelled at its current co_await or, if it is running, at its
// next one: its locals are destroyed, and the rest never runs. Another coroutine that awaits it gets the exception
// Cancelled, at most one frame later.

struct Cancelled {};

// A condition to wait for. It is checked once per frame: after the Input phase or, with `atFrameEnd`, at the frame's
// end.
class WaitCondition {
public:
    virtual bool over() = 0;
    bool atFrameEnd = false;

protected:
    ~WaitCondition() = default;
};

// The part of a coroutine's promise that does not depend on the type of its result.
class TaskFrame : public PoolAllocated {
public:
    TaskFrame(const TaskFrame&) = delete;
    const Life& life() const { return _life; }
    bool done() const { return _done; }
    void cancel();                // destroys the coroutine now or, if it is running, at its next wait
    void detach();                // lets the coroutine keep running without its Task
    void rethrow();               // throws the coroutine's error, if it has one
    void checkUnawaited() const;  // throws if another coroutine already awaits this one; there can be only one

protected:
    TaskFrame(LivingObject& owner, std::coroutine_handle<> coroutine);
    ~TaskFrame();
    bool cancelled() const { return _cancelled; }
    bool suspend();  // called before each wait; false if the coroutine was cancelled while running and is now gone
    void waitFor(WaitCondition& wait);
    void waitFor(TaskFrame& other) { other._waiter = {this, _life}; }
    void failed();
    std::coroutine_handle<> finished();  // returns the coroutine that runs next

private:
    friend class Game;
    friend class LivingObject;
    void resume();
    void leaveOwner();
    void report();

    Life _life = Life::begin();
    std::coroutine_handle<> _coroutine;
    LivingObject* _owner;
    TaskFrame *_next = nullptr, **_link = nullptr;  // links in the owner's list of coroutines
    WaitingTask _waiter;                            // the coroutine that awaits this one
    WaitCondition* _wait = nullptr;
    std::exception_ptr _error;
    const char* _failedClass = nullptr;
    bool _running = true, _done = false, _cancelled = false, _detached = false;
};

// Owns a coroutine and its result. The coroutine starts running as soon as it is called. Destroying the Task, or
// assigning another one to it, cancels the coroutine.
template <class T = void>
class [[nodiscard]] Task {
public:
    class promise_type;

    Task() = default;
    Task(Task&& other) noexcept : _frame(other._frame), _life(other._life) { other._frame = nullptr; }
    Task& operator=(Task&& other) noexcept {
        Task old(static_cast<Task&&>(*this));
        _frame = other._frame;
        _life = other._life;
        other._frame = nullptr;
        return *this;
    }
    ~Task() { cancel(); }

    bool running() const { return alive() && !_frame->done(); }
    bool done() const { return alive() && _frame->done(); }
    void cancel() {
        if (alive()) _frame->cancel();
        _frame = nullptr;
    }

    // Returns the result of a task that is done. Throws the coroutine's error, or Cancelled if the coroutine was
    // cancelled.
    T result() {
        if (!alive()) throw Cancelled();
        _frame->rethrow();
        if constexpr (!std::is_void_v<T>) return static_cast<T&&>(*_frame->value);
    }

private:
    template <class F>
    friend void run(Task<F> task);
    template <class F>
    friend class Task;
    explicit Task(promise_type* frame) : _frame(frame), _life(frame->life()) {}
    bool alive() const { return _frame && _life.going(); }

    promise_type* _frame = nullptr;
    Life _life;
};

// Lets a task run in the background without being awaited. If it throws, the error is logged with the class of the
// object that the coroutine belongs to.
template <class T>
void run(Task<T> task) {
    if (task.alive()) task._frame->detach();
    task._frame = nullptr;
}

// Conditions that a coroutine can await. Awaiting one always suspends the coroutine, even if the condition is already
// met, so a loop of waits cannot hang the game.

struct WaitForFrames final : WaitCondition {
    explicit WaitForFrames(int frames) : left(frames) {}
    int left;
    bool over() override { return --left <= 0; }
};
struct WaitForSeconds final : WaitCondition {
    explicit WaitForSeconds(double seconds, bool isReal = false);
    bool isReal;
    double due;
    bool over() override;
};
template <class F>
struct WaitUntil final : WaitCondition {
    explicit WaitUntil(F f) : condition(f) {}
    F condition;
    bool over() override { return condition(); }
};

inline WaitForFrames nextFrame() { return WaitForFrames(1); }
inline WaitForFrames frames(int count) { return WaitForFrames(count); }
inline WaitForSeconds seconds(double scaledSeconds) { return WaitForSeconds(scaledSeconds); }
// Real seconds are not scaled by the game's time scale.
inline WaitForSeconds realSeconds(double seconds) { return WaitForSeconds(seconds, true); }
template <class F>
WaitUntil<F> until(F condition) {
    return WaitUntil<F>(condition);
}
inline WaitForFrames endOfFrame() {  // resumes after Phase::Draw, before destroyed objects are freed
    WaitForFrames wait(1);
    wait.atFrameEnd = true;
    return wait;
}

// Waits for a task for at most `seconds`, then cancels it. What co_await returns depends on the type of the task:
//     Task<>      true if the task finished in time
//     Task<bool>  the task's result, or false on timeout
//     Task<T>     an optional with the task's result, or an empty one on timeout
template <class T>
struct Within final : WaitCondition {
    Within(double seconds, Task<T> t) : limit(seconds), task(static_cast<Task<T>&&>(t)) {}
    WaitForSeconds limit;
    Task<T> task;
    bool over() override { return !task.running() || limit.over(); }
    auto result() {
        const bool late = task.running();
        if constexpr (std::is_void_v<T>) {
            if (!late) task.result();
            return !late;
        } else if constexpr (std::is_same_v<T, bool>) {
            return !late && task.result();
        } else {
            return late ? std::optional<T>() : std::optional<T>(task.result());
        }
    }
};
template <class T>
Within<T> within(double seconds, Task<T> task) {
    return {seconds, static_cast<Task<T>&&>(task)};
}

// A Cancellation ends waits early, from outside the waiting coroutine. Its CancelTokens are cancelled as soon as
// cancel() is called or the Cancellation is destroyed.
class Cancellation;
class CancelToken {
public:
    CancelToken() = default;  // never cancelled
    CancelToken(const Cancellation& source);
    bool cancelled() const { return !_life.going(); }

private:
    Life _life = Life::always();
};
class Cancellation : public LivingObject {
public:
    ~Cancellation() override { end(); }
    void cancel() { end(); }
};
inline CancelToken::CancelToken(const Cancellation& source) : _life(lifeOf(source)) {}

// Waits for the next `Message` for which `accept`, if given, returns true. Returns an empty optional on timeout or if
// the token is cancelled.
//     auto opened = co_await nextMessage<GateOpenedEvent>(5);
template <class Message, class Accept>
struct NextMessage final : WaitCondition {
    NextMessage(double seconds, Accept a, CancelToken t) : limit(seconds), accept(a), token(t) {}
    WaitForSeconds limit;
    Accept accept;
    CancelToken token;
    std::optional<Message> message;
    struct Hear {
        NextMessage& self;
        void operator()(const Message& m) {
            if (!self.message && self.accept(m)) self.message = m;
        }
    } hear{*this};
    MessageListener<Message, Hear> listening{hear};
    bool over() override { return message || token.cancelled() || limit.over(); }
    std::optional<Message> result() { return static_cast<std::optional<Message>&&>(message); }
};
template <class Message>
auto nextMessage(double seconds, CancelToken token = {}) {
    auto any = [](const Message&) { return true; };
    return NextMessage<Message, decltype(any)>(seconds, any, token);
}
template <class Message, class Accept>
auto nextMessage(double seconds, Accept accept, CancelToken token = {}) {
    return NextMessage<Message, Accept>(seconds, accept, token);
}

// The rest of this file has the types that the compiler needs to turn a function into a coroutine.

template <class T>
struct TaskResult {
    std::optional<T> value;
    template <class U>
    void return_value(U&& result) {
        value.emplace(static_cast<U&&>(result));
    }
};
template <>
struct TaskResult<void> {
    void return_void() {}
};

template <class T>
class Task<T>::promise_type : public TaskFrame, public TaskResult<T> {
    // Waits for `what`. If the coroutine was cancelled while it was running, it is destroyed here instead.
    template <class W>
    struct Await {
        promise_type& self;
        W&& what;
        bool await_ready() { return false; }
        void await_suspend(std::coroutine_handle<>) {
            if (self.suspend()) self.waitFor(what);
        }
        auto await_resume() {
            self.rethrow();  // throws the exception that the condition's over() threw, if any
            if constexpr (requires { what.result(); }) return what.result();
        }
    };
    template <class U>
    struct AwaitTask {
        promise_type& self;
        Task<U>& task;
        const Life life = task._life;  // `task` may be reassigned or cleared during the wait
        bool await_ready() {
            if (task.running()) task._frame->checkUnawaited();
            return !task.running() && !self.cancelled();
        }
        void await_suspend(std::coroutine_handle<>) {
            if (self.suspend()) self.waitFor(*task._frame);
        }
        U await_resume() {
            if (!life.going()) throw Cancelled();
            return task.result();
        }
    };
    struct Final {
        promise_type& self;
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(std::coroutine_handle<>) noexcept { return self.finished(); }
        void await_resume() noexcept {}
    };

public:
    template <class Self, class... Args>
    promise_type(Self& self, Args&...)
        : TaskFrame(const_cast<std::remove_const_t<Self>&>(self),
                    std::coroutine_handle<promise_type>::from_promise(*this)) {}
    Task get_return_object() { return Task(this); }
    std::suspend_never initial_suspend() { return {}; }
    Final final_suspend() noexcept { return {*this}; }
    void unhandled_exception() { failed(); }

    template <class W>
        requires std::is_base_of_v<WaitCondition, std::remove_cvref_t<W>>
    Await<W> await_transform(W&& wait) {
        return {*this, static_cast<W&&>(wait)};
    }
    template <class U>
    AwaitTask<U> await_transform(Task<U>& task) {
        return {*this, task};
    }
    template <class U>
    AwaitTask<U> await_transform(Task<U>&& task) {
        return {*this, task};
    }
};

template <class T, class Self, class... Args>
struct std::coroutine_traits<Task<T>, Self, Args...> {
    static_assert(
        std::is_base_of_v<LivingObject, std::remove_cvref_t<Self>>,
        "a coroutine is a member function of a living object; a lambda's captures would be gone after its first wait");
    static_assert(((!std::is_reference_v<Args> && !std::is_same_v<Args, std::string_view>) && ...),
                  "a coroutine takes its parameters by value; what a reference means may be gone after its first wait");
    using promise_type = typename Task<T>::promise_type;
};
