#pragma once
#include <cstddef>
#include <new>
#include <type_traits>
#include <vector>

#include "engine/base/attempt.h"
#include "engine/base/ref.h"

// The type-erased base class of all callbacks. Listeners stores its callbacks as this type, so that its code is
// compiled only once.
class AnyCallback {
public:
    AnyCallback() = default;
    explicit operator bool() const { return _owner.going(); }
    friend bool operator==(const AnyCallback& a, const AnyCallback& b) { return a.equals(b); }

protected:
    explicit AnyCallback(const Life& owner) : _owner(owner) {}
    void (*_invoke)() = nullptr;  // the Invoke function of a Callback<Args...>, with its type erased
    Life _owner;
    alignas(8) unsigned char _capture[32] = {};

private:
    bool equals(const AnyCallback& other) const;
};

// A function bound to a living object. Calling it is a no-op once that object has ended. Captures (`this`, numbers and
// Refs, 32 bytes at most) are stored inline, so creating and copying callbacks never allocates memory. Two callbacks
// are equal if one is a copy of the other, or if both name the same member function of the same object.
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
                f();  // for functions that take no arguments
            }
        };
        _invoke = reinterpret_cast<void (*)()>(invoke);
    }

    void operator()(Args... args) const {
        if (!_owner.going()) return;
        const Callback self = *this;  // copied first, because the call may overwrite or free this callback
        reinterpret_cast<Invoke>(self._invoke)(self._capture, static_cast<Args&&>(args)...);
    }

private:
    using Invoke = void (*)(const void*, Args...);
    template <class...>
    friend class Event;
    explicit Callback(const AnyCallback& same) : AnyCallback(same) {}
};

// The listeners of an event, in subscription order.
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
    void closeGaps();  // erases ended and removed listeners; must not run while listeners are being called

    int _calling = 0;
    bool _grewDuringCall = false;
};

// An event that living objects subscribe to with LivingObject::on. Its owner raises it with event(arguments), which
// calls the listeners in subscription order. Adding the same listener again has no effect. A listener is dropped when
// its object ends.
//
// If a listener throws, the error is logged; the other listeners are still called, and the caller goes on. So an error
// in a price label cannot cost the player what was just paid for.
//
// Listeners may be added and removed while the event is being raised. A new listener is not called until the next time
// the event is raised; a removed one is not called again.
template <class... Args>
class Event : public Listeners {
public:
    void add(const Callback<Args...>& listener) { Listeners::add(listener); }
    void remove(const Callback<Args...>& listener) { Listeners::remove(listener); }
    void operator()(Args... args) {
        each([&](const Callback<Args...>& listener) { attempt([&] { listener(args...); }); });
    }
    // Passes each listener to `call` instead of calling it directly. Exceptions reach the caller.
    template <class F>
    void each(F call) {
        const Calling calling(*this);
        for (size_t i = 0, count = _listeners.size(); i < count; ++i) call(Callback<Args...>(_listeners[i]));
    }
};
