#pragma once
#include "engine/base/message.h"

class TaskFrame;

// Deduces the class of a member function or lambda, and the message type from its first parameter.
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

// The base class of scopes, scene objects, components, assets and most services. When a living object ends, references
// to it become empty, its handlers and callbacks are no longer called, and its coroutines are cancelled. This happens
// before its members are destroyed, so nothing has to be unsubscribed or cancelled by hand.
class LivingObject {
public:
    LivingObject() : _life(Life::begin()) {}
    virtual ~LivingObject();
    LivingObject(const LivingObject&) = delete;
    LivingObject& operator=(const LivingObject&) = delete;

    // Ends the object now. Its owner calls end() before destroying it. A class with handlers, callbacks or coroutines
    // must call end() first in its own destructor if its objects may also live on the stack or in a unique_ptr.
    virtual void end();
    bool ended() const { return !_life.going(); }

protected:
    // Subscribes to messages of the handler's parameter type. Member functions may be coroutines.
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

    // Returns a callback to pass to other objects: model->OnPickedUp = callback(&WorkerInstanceBase::OnPickedUp).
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
                            run(call());  // the handler is a coroutine: run it in the background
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
