#pragma once
#include <cstddef>
#include <new>
#include <type_traits>
#include <vector>

#include "engine/base/ref.h"

// The base of all callbacks, whatever their arguments are. So the code for lists of callbacks is compiled only once.
class AnyCallback {
public:
    AnyCallback() = default;
    explicit operator bool() const { return _owner.going(); }
    friend bool operator==(const AnyCallback& a, const AnyCallback& b) { return a.equals(b); }

protected:
    explicit AnyCallback(const Life& owner) : _owner(owner) {}
    void (*_invoke)() = nullptr;  // really the Invoke function of a Callback<Args...>
    Life _owner;
    alignas(8) unsigned char _capture[32] = {};

private:
    bool equals(const AnyCallback& other) const;
};

// A function to be called later on behalf of a living object. Once the object has ended, calling the callback does
// nothing. What a callback captures (this, numbers and Refs; 32 bytes at most) lies in the callback itself, so making
// and copying callbacks never allocates memory. Two callbacks are equal when one is a copy of the other, or when both
// name the same member function of one object.
template <class... Args>
class Callback : public AnyCallback {
public:
    Callback() = default;
    template <class F>
    Callback(const Life& owner, F function) : AnyCallback(owner) {
        static_assert(sizeof(F) <= sizeof _capture, "a callback captures 32 bytes at most");
        static_assert(std::is_trivially_copyable_v<F>, "a callback captures only this, numbers and Refs");
        new (_capture) F(function);
        const Invoke invoke = [](const void* capture, Args... args) {
            auto& f = *static_cast<F*>(const_cast<void*>(capture));
            if constexpr (std::is_invocable_v<F, Args...>) {
                f(static_cast<Args&&>(args)...);
            } else {
                f();  // the function takes no arguments
            }
        };
        _invoke = reinterpret_cast<void (*)()>(invoke);
    }

    void operator()(Args... args) const {
        if (!_owner.going()) return;
        const Callback self = *this;  // the call may change or free the place where this callback is kept
        reinterpret_cast<Invoke>(self._invoke)(self._capture, static_cast<Args&&>(args)...);
    }

private:
    using Invoke = void (*)(const void*, Args...);
    template <class...>
    friend class Event;
    explicit Callback(const AnyCallback& same) : AnyCallback(same) {}
};

// The listeners of an event, in the order they came.
class Listeners {
public:
    void clear();
    bool empty() const;

protected:
    void add(const AnyCallback& listener);
    void remove(const AnyCallback& listener);

    struct Calling {
        int& depth;
        explicit Calling(Listeners& listeners) : depth(listeners._calling) {
            if (depth++ == 0 && listeners._grewDuringCall) listeners.closeGaps();
        }
        ~Calling() { --depth; }
    };
    std::vector<AnyCallback> _listeners;

private:
    void closeGaps();  // drops ended and removed listeners; never called while listeners are being called

    int _calling = 0;
    bool _grewDuringCall = false;
};

// A list of callbacks. The owner of the event calls all of them with event(arguments). Listeners are added with
// LivingObject::on, and leave the list when they end. They are called in the order in which they came; a listener that
// is added again keeps its place. During a call, listeners may be added (they hear the next call) and removed (they
// hear nothing more).
template <class... Args>
class Event : public Listeners {
public:
    void add(const Callback<Args...>& listener) { Listeners::add(listener); }
    void remove(const Callback<Args...>& listener) { Listeners::remove(listener); }
    void operator()(Args... args) {
        each([&](const Callback<Args...>& listener) { listener(args...); });
    }
    // Hands each listener to `call`, for an owner that calls listeners in its own way.
    template <class F>
    void each(F call) {
        const Calling calling(*this);
        for (size_t i = 0, count = _listeners.size(); i < count; ++i) call(Callback<Args...>(_listeners[i]));
    }
};
