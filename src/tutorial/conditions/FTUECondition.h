#pragma once
#include <optional>
#include <string>

#include "core/application/FromLevel.h"
#include "engine/base/living.h"
#include "engine/data/content.h"

class FTUEConditionalExecutable;

// One question about the game, in the chain of a section or a reminder. It lies in an asset, which outlives levels, so
// it finds their services with FromLevel. A new kind derives from CheckedOn or CheckedPerTick.
class FTUECondition : public Living {
public:
    virtual bool HaveConditionsBeenMet() = 0;                                        // now
    bool ConditionsMet() const { return _conditionsMet; }                            // as its chain was told last
    std::string ConditionStatus() { return _conditionsMet ? "Passed" : Failure(); }  // for testers

    // For its chain.
    void Arm(FTUEConditionalExecutable& chain, int index);
    void Disable();
    virtual void Update() {}

protected:
    virtual std::string Failure() = 0;  // why it is not met
    virtual void Initialise() {}        // each time it is armed
    void Recheck();                     // tells the chain when the answer has changed
    bool IsArmed() const { return _chain; }

    // Until it is disabled.
    template <class Message, class Handler>
    void Listen(Handler handler) {
        channel<Message>->add({lifeOf(*_armed), handler});
    }

private:
    std::optional<Living> _armed;
    FTUEConditionalExecutable* _chain = nullptr;
    int _index = 0;
    bool _conditionsMet = false;
};

// Is asked when it is armed and after each of these messages; it notices no change between them.
template <class... Messages>
class CheckedOn : public FTUECondition {
protected:
    void Initialise() override {
        (Listen<Messages>([this] { Recheck(); }), ...);
    }
};

// Is also asked with each tick of the tutorial, so its answer must be cheap and take no memory.
template <class... Messages>
class CheckedPerTick : public CheckedOn<Messages...> {
public:
    void Update() override { this->Recheck(); }
};
