#pragma once
#include <optional>
#include <string>

#include "core/application/InjectFromLevel.h"
#include "engine/base/living_object.h"
#include "engine/data/content.h"

class FTUEConditionalExecutable;

// One condition in the chain of a section or reminder. Conditions outlive levels, so they access a level's services
// through InjectFromLevel. New conditions usually derive from CheckedOn or CheckedPerTick.
class FTUECondition : public LivingObject {
public:
    virtual bool HaveConditionsBeenMet() = 0;              // evaluates the condition now
    bool ConditionsMet() const { return _conditionsMet; }  // the result last reported to the chain
    std::string ConditionStatus() { return _conditionsMet ? "Passed" : Failure(); }  // for testers

    // Only the condition's chain calls these functions.

    void Arm(FTUEConditionalExecutable& chain, int index);
    void Disable();
    virtual void Update() {}

protected:
    virtual std::string Failure() = 0;  // returns why the condition is not met
    virtual void Initialise() {}        // called each time the condition is armed
    void Recheck();                     // evaluates the condition, and notifies the chain if the result has changed
    bool IsArmed() const { return _chain; }

    // Calls the handler for each message of this type until the condition is disabled.
    template <class Message, class Handler>
    void Listen(Handler handler) {
        channel<Message>->add({lifeOf(*_armed), handler});
    }

private:
    std::optional<LivingObject> _armed;
    FTUEConditionalExecutable* _chain = nullptr;
    int _index = 0;
    bool _conditionsMet = false;
};

// A condition that is evaluated only when it is armed and when one of these messages is sent.
template <class... Messages>
class CheckedOn : public FTUECondition {
protected:
    void Initialise() override {
        (Listen<Messages>([this] { Recheck(); }), ...);
    }
};

// A condition that is also polled regularly, so HaveConditionsBeenMet must be cheap and must not allocate memory.
template <class... Messages>
class CheckedPerTick : public CheckedOn<Messages...> {
public:
    void Update() override { this->Recheck(); }
};
