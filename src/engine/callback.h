#pragma once
#include <cstring>
#include <new>
#include <type_traits>
#include <vector>

#include "engine/ref.h"

// A function to be called later, on behalf of a living object: once that has ended, calling it does nothing.
// It holds what it captures in place (this, numbers and Refs; 32 bytes at most), so making and copying one never
// allocates. Two are equal when one is a copy of the other, or both name the same member function of one object.
template <class... Args>
class Callback {
public:
    Callback() = default;
    template <class F>
    Callback(const Life& owner, F function) : _owner(owner) {
        static_assert(sizeof(F) <= sizeof _capture, "a callback captures 32 bytes at most");
        static_assert(std::is_trivially_copyable_v<F>, "a callback captures only this, numbers and Refs");
        new (_capture) F(function);
        _invoke = [](const void* capture, Args... args) {
            auto& f = *static_cast<F*>(const_cast<void*>(capture));
            if constexpr (std::is_invocable_v<F, Args...>) {
                f(static_cast<Args&&>(args)...);
            } else {
                f();  // a function that does not care for the arguments
            }
        };
    }

    void operator()(Args... args) const {
        if (!_owner.going()) return;
        const Callback self = *this;  // the call may change or free the place where this one is kept
        self._invoke(self._capture, static_cast<Args&&>(args)...);
    }
    explicit operator bool() const { return _owner.going(); }
    friend bool operator==(const Callback& a, const Callback& b) {
        return a._invoke == b._invoke && a._owner == b._owner && !std::memcmp(a._capture, b._capture, sizeof a._capture);
    }

private:
    void (*_invoke)(const void*, Args...) = nullptr;
    Life _owner;
    alignas(8) unsigned char _capture[32] = {};
};

// A list of callbacks that its owner calls with Event(arguments). Listeners come with Living::on and leave by
// themselves when they end; they are called in the order they came. During a call listeners may come (they hear the
// next one) and go (they hear nothing more).
template <class... Args>
class Event {
public:
    void add(const Callback<Args...>& listener) {
        if (_listeners.size() == _listeners.capacity() && !_calling) prune();
        _listeners.push_back(listener);
    }
    void remove(const Callback<Args...>& listener) {
        for (auto& each : _listeners) {
            if (!(each == listener)) continue;
            each = {};
            return;
        }
    }
    void clear() {
        for (auto& each : _listeners) each = {};
    }
    void operator()(Args... args) {
        each([&](const Callback<Args...>& listener) { listener(args...); });
    }
    // The same for an owner who has a way of its own to call a listener.
    template <class F>
    void each(F call) {
        struct Calling {
            int& depth;
            Calling(int& d) : depth(d) { ++depth; }
            ~Calling() { --depth; }
        } calling(_calling);
        for (size_t i = 0, count = _listeners.size(); i < count; ++i) call(_listeners[i]);
    }
    bool empty() const {
        for (auto& each : _listeners) {
            if (each) return false;
        }
        return true;
    }

private:
    void prune() {
        std::erase_if(_listeners, [](auto& listener) { return !listener; });
    }
    std::vector<Callback<Args...>> _listeners;
    int _calling = 0;
};
