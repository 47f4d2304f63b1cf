#pragma once
#include <memory>
#include <utility>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/task.h"

// A promise for the result of asynchronous work, such as a request to a server. It is settled once, and all copies
// share the outcome:
//
//     AsyncResult<Receipt> purchase;
//     purchase.OnSuccessResult(callback(&Shop::ShowReceipt));
//     Receipt receipt = co_await purchase.Task();
//     …
//     purchase.Complete(receipt);
template <class T>
class AsyncResult {
public:
    static AsyncResult CreateAlreadyCompleted(T result) { return AsyncResult().Complete(std::move(result)); }
    static AsyncResult CreateAlreadyFailed(std::string error, T result = {}) {
        return AsyncResult().FailWithError(std::move(error), std::move(result));
    }
    static AsyncResult FromTask(::Task<T> task);  // the task keeps running even if the result is discarded

    bool Completed() const { return _state->completed; }  // still false while the listeners are called
    bool HadError() const { return _state->hadError; }
    const T& Result() const { return _state->result; }
    const std::string& Error() const { return _state->error; }
    const std::exception_ptr& Exception() const { return _state->exception; }

    // OnSuccessResult listeners are called after those of OnComplete, and only on success. A listener that is added
    // after completion is called immediately.
    void OnComplete(const Callback<>& listener);
    void OnSuccessResult(const Callback<const T&>& listener);
    void OffComplete(const Callback<>& listener) { _state->onComplete.remove(listener); }
    void OffSuccessResult(const Callback<const T&>& listener) { _state->onSuccessResult.remove(listener); }

    ::Task<T> Task() const;  // returns the result, or throws the error if there was one

    // These functions settle the result. Only the first call has an effect.
    AsyncResult Complete(T result) { return Settle(std::move(result), false, ""); }
    AsyncResult FailWithError(std::string error, T result = {}) {
        return Settle(std::move(result), true, std::move(error));
    }
    void FailWithException(std::exception_ptr exception);  // then rethrows the exception to the caller

private:
    struct State {
        bool settled = false, completed = false, hadError = false;
        T result{};
        std::string error;
        std::exception_ptr exception;
        Event<> onComplete;
        Event<const T&> onSuccessResult;
    };
    AsyncResult Settle(T result, bool hadError, std::string error);

    std::shared_ptr<State> _state = std::make_shared<State>();
};

// Runs the coroutines of every AsyncResult, because each coroutine must belong to an object.
class AsyncResultTasks : public LivingObject {
public:
    static AsyncResultTasks& Current();

    template <class T>
    Task<T> Await(AsyncResult<T> result) {
        if (!result.Completed()) co_await until([&] { return result.Completed(); });
        if (result.Exception()) std::rethrow_exception(result.Exception());
        if (result.HadError()) throw Error(result.Error());
        co_return result.Result();
    }
    template <class T>
    Task<> Follow(AsyncResult<T> result, Task<T> task) {
        try {
            result.Complete(co_await task);
        } catch (...) {
            result.FailWithException(std::current_exception());
        }
    }

    // Calls a listener. Exceptions are only logged, so that the other listeners are still called and the result
    // completes.
    template <class... Args>
    static void Call(const Callback<Args...>& listener, std::type_identity_t<Args>... args) {
        try {
            listener(args...);
        } catch (...) {
            logError("[AsyncResult] {}", TextOf(std::current_exception()));
        }
    }
    static std::string TextOf(const std::exception_ptr& exception);
};

template <class T>
AsyncResult<T> AsyncResult<T>::FromTask(::Task<T> task) {
    AsyncResult result;
    run(AsyncResultTasks::Current().Follow(result, std::move(task)));
    return result;
}

template <class T>
::Task<T> AsyncResult<T>::Task() const {
    return AsyncResultTasks::Current().Await(*this);
}

template <class T>
void AsyncResult<T>::OnComplete(const Callback<>& listener) {
    if (Completed())
        listener();
    else
        _state->onComplete.add(listener);
}

template <class T>
void AsyncResult<T>::OnSuccessResult(const Callback<const T&>& listener) {
    if (!Completed())
        _state->onSuccessResult.add(listener);
    else if (!HadError())
        listener(Result());
}

template <class T>
void AsyncResult<T>::FailWithException(std::exception_ptr exception) {
    if (_state->settled) return;
    _state->exception = exception;
    FailWithError(AsyncResultTasks::TextOf(exception));
    std::rethrow_exception(exception);
}

template <class T>
AsyncResult<T> AsyncResult<T>::Settle(T result, bool hadError, std::string error) {
    const AsyncResult self = *this;  // keeps the state alive, because a listener may destroy this object
    State& state = *_state;
    if (state.settled) return self;
    state.settled = true;
    state.result = std::move(result);
    state.hadError = hadError;
    state.error = std::move(error);
    state.onComplete.each([](const auto& listener) { AsyncResultTasks::Call(listener); });
    if (!hadError)
        state.onSuccessResult.each([&](const auto& listener) { AsyncResultTasks::Call(listener, state.result); });
    state.completed = true;
    return self;
}
