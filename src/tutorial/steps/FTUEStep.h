#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/text/LocID.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/TutorialTypes.h"
#include "engine/base/task.h"
#include "engine/data/content.h"
#include "tutorial/targets/FTUETargetsHandler.h"

class TollmarkUIPanelService;

// One step of a tutorial section. This base class shows the guide's line, points at the targets and limits what can be
// touched. Derived classes implement Run. A step that the player cannot complete ends automatically after a moment; see
// Hindrance.
class FTUEStep : public LivingObject {
public:
    LocID Dialogue;                   // the guide's line; if empty, the guide is hidden
    Vec2 DialogueDisplayPos{0, 380};  // offset from the centre of the screen; the box moves if it would cover a target
    bool EnableDialogueDarkenator = false;
    bool NeedsStepBefore = false;  // when resuming at this step, start from the previous one instead
    bool MayBeDone = false;        // whether a missing target means that the step is already done, and can be skipped
    FTUETargetsHandler TargetsHandler;

    Task<> RunStep(FTUESectionId section, int index);
    void CancelStep() { _isCancelled = true; }
    virtual bool IsPossibleToComplete() const { return true; }  // if false, skips the step; also checked while it runs
    virtual bool IsGift() const { return false; }
    virtual bool CanComeAgain() const { return !IsGift(); }  // whether the step may run again after an interruption
    virtual void ForceResolveStep(bool /*hasBegun*/) {}  // called when the section is completed, cancelled or skipped
    bool EndsSection() const { return _endsSection; }    // whether the remaining steps are skipped

    std::string ClassName() const;
    virtual std::string GetFriendlyDisplayName() const;  // the step's name in analytics

    static constexpr double Patience = 3;        // the step gives up after being blocked for this many seconds
    static constexpr double LongestWait = 10;    // timeout for something that happens automatically, in seconds
    static constexpr double LongestSearch = 15;  // the section ends after this many seconds of fruitless taps

protected:
    virtual Task<> Run() = 0;
    // Returns why the player cannot complete this step right now, or null if they can. Called in each frame.
    virtual const char* Hindrance() { return nullptr; }
    // Returns why the player cannot touch this target in the level, or null if they can.
    const char* HindranceToTouch(FTUETarget* target);

    // Waits until `hasCome` returns true. After LongestWait seconds, logs a warning and returns false.
    template <class Condition>
    Task<bool> WaitFor(const char* what, Condition hasCome) {
        for (WaitForSeconds limit(LongestWait); !hasCome(); co_await nextFrame()) {
            if (!limit.over()) continue;
            GiveUp(format("{} has not come", what));
            co_return false;
        }
        co_return true;
    }
    std::string LogPrefix() const;
    void GiveUp(std::string_view reason) const;

    // These functions return the first target or its rectangle. If there is none, they log a message and return null.

    FTUETarget* NeedTarget() const;
    Rectangle* NeedTargetRectangle() const;

    // Objects that may be visible next to a target, through the same hole in the overlay. Some steps keep them
    // touchable.
    static constexpr auto InTheLight = WorldSpaceTouchableTypes::Worker | WorldSpaceTouchableTypes::LevelCurrency |
                                       WorldSpaceTouchableTypes::RegularBox | WorldSpaceTouchableTypes::Obstacles;
    // What the player can touch in the level while the screen is dimmed.
    WorldSpaceTouchableTypes _worldSpaceTouchableTypes = WorldSpaceTouchableTypes::None;
    bool _allowButtonInputs = true;
    bool _endsSection = false;
    InjectFromLevel<TollmarkUIPanelService> _panelService;

private:
    bool IsDone() const;
    Task<> Watch(Task<> work);

    FTUESectionId _section{};
    int _index = 0;
    bool _isCancelled = false;
};

// A step that ends when a message of this type is sent. Override HasEventMetConditions to ignore some messages.
template <class Message>
class FTUEStep_WaitForEvent : public FTUEStep {
protected:
    virtual bool HasEventMetConditions(const Message&) const { return true; }
    Task<> Run() override {
        _hasMetConditions = false;
        auto hear = [this](const Message& message) { _hasMetConditions |= HasEventMetConditions(message); };
        const MessageListener<Message, decltype(hear)> listening(hear);
        co_await until([this] { return _hasMetConditions; });
    }

    bool _hasMetConditions = false;
};
