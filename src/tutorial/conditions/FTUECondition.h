#pragma once
#include <optional>
#include <string>

#include "core/application/InjectFromLevel.h"
#include "engine/base/living_object.h"
#include "engine/data/content.h"

class FTUEConditionalExecutable;

// One condition in the chain of a section or a reminder. Conditions outlive levels, so they find the services of a
// level with InjectFromLevel. A new condition usually derives from CheckedOn or CheckedPerTick.
class FTUECondition : public LivingObject {
public:
    virtual bool HaveConditionsBeenMet() = 0;                                        // checks the game now
    bool ConditionsMet() const { return _conditionsMet; }                            // what the chain was last told
    std::string ConditionStatus() { return _conditionsMet ? "Passed" : Failure(); }  // for testers

    // Only the condition's chain calls these functions.

    void Arm(FTUEConditionalExecutable& chain, int index);
    void Disable();
    virtual void Update() {}

protected:
    virtual std::string Failure() = 0;  // returns why the condition is not met
    virtual void Initialise() {}        // called each time the condition is armed
    void Recheck();                     // tells the chain when the answer has changed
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

// A condition that is checked when it is armed and after each of these messages, but not in between.
template <class... Messages>
class CheckedOn : public FTUECondition {
protected:
    void Initialise() override {
        (Listen<Messages>([this] { Recheck(); }), ...);
    }
};

// A condition that is also checked with each tick of the tutorial, so its answer must be cheap and allocate no memory.
template <class... Messages>
class CheckedPerTick : public CheckedOn<Messages...> {
public:
    void Update() override { this->Recheck(); }
};
