#pragma once
#include "engine/base/message.h"

class TaskFrame;

// Finds the class of a member function or lambda, and the type of message that its first parameter names.
template <class F>
struct HandlerTraits : HandlerTraits<decltype(&F::operator())> {};
template <class R, class C>
struct HandlerTraits<R (C::*)()> {
    using Class = C;
};
template <class R, class C, class First, class... Rest>
struct HandlerTraits<R (C::*)(First, Rest...)> {
    using Class = C;
    using Message = std::remove_cvref_t<First>;
};
template <class R, class C, class... Args>
struct HandlerTraits<R (C::*)(Args...) const> : HandlerTraits<R (C::*)(Args...)> {};

// The base of services, scopes, scene objects, components and assets. When a living object ends, references to it are
// empty, its handlers and callbacks are silent and its coroutines are gone, all before its destructor begins. Nobody
// unsubscribes, checks or cancels by hand.
class LivingObject {
public:
    LivingObject() : _life(Life::begin()) {}
    virtual ~LivingObject();
    LivingObject(const LivingObject&) = delete;
    LivingObject& operator=(const LivingObject&) = delete;

    // Ends the object now. An owner calls end() before it destroys the object. A class whose objects may also lie on
    // the stack or in a unique_ptr calls end() first in its own destructor.
    virtual void end();
    bool ended() const { return !_life.going(); }

protected:
    // Subscribes to the type of message that the handler's parameter names. A handler may be a coroutine.
    //     on(&Gate::OnOpened);
    //     on([this](const GateOpenedEvent&) { … });
    template <class F>
    void on(F handler) {
        using Message = typename HandlerTraits<F>::Message;
        channel<Message>->add(handlerOf<const Message&>(handler));
    }
    template <class F>
    void off(F handler) {
        using Message = typename HandlerTraits<F>::Message;
        channel<Message>->remove(handlerOf<const Message&>(handler));
    }
    // Subscribes to another object's event: on(_timeService->OnUpdate, &Gate::Update).
    template <class... Args, class F>
    void on(Event<Args...>& event, F handler) {
        event.add(handlerOf<Args...>(handler));
    }
    template <class... Args, class F>
    void off(Event<Args...>& event, F handler) {
        event.remove(handlerOf<Args...>(handler));
    }

    // Returns a callback for others to call: publish(UIShowConfirmEvent{.OnComplete = callback(&Shop::OnAnswer)}).
    template <class F>
    auto callback(F function) {
        return Bound<F>{this, function};
    }

private:
    friend class TaskFrame;
    friend const Life& lifeOf(const LivingObject& object) { return object._life; }

    template <class... Args, class F>
    Callback<Args...> handlerOf(F function) {
        if constexpr (std::is_member_function_pointer_v<F>) {
            auto* self = static_cast<typename HandlerTraits<F>::Class*>(this);
            return {_life, [self, function](Args... args) {
                        auto call = [&]() -> decltype(auto) {
                            if constexpr (std::is_invocable_v<F, decltype(self), Args...>) {
                                return (self->*function)(static_cast<Args&&>(args)...);
                            } else {
                                return (self->*function)();
                            }
                        };
                        if constexpr (std::is_void_v<decltype(call())>) {
                            call();
                        } else {
                            run(call());  // a coroutine, which nobody waits for
                        }
                    }};
        } else {
            return {_life, function};
        }
    }
    template <class F>
    struct Bound {
        LivingObject* owner;
        F function;
        template <class... Args>
        operator Callback<Args...>() const {
            return owner->handlerOf<Args...>(function);
        }
    };

    Life _life;
    TaskFrame* _tasks = nullptr;  // the coroutines that belong to this object
};
