#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/text/LocID.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/TutorialTypes.h"
#include "engine/base/task.h"
#include "engine/data/content.h"
#include "tutorial/targets/FTUETargetsHandler.h"

class TollmarkUIPanelService;

// One instruction of a section. This class shows the guide's line, points at the targets and limits what can be
// touched. Derived classes do the work in Run. A step that the player cannot do ends by itself after a moment; see
// Hindrance.
class FTUEStep : public LivingObject {
public:
    LocID Dialogue;                   // what the guide says; if empty, he goes away
    Vec2 DialogueDisplayPos{0, 380};  // from the middle of the screen; the box makes way for the targets
    bool EnableDialogueDarkenator = false;
    bool NeedsStepBefore = false;  // whether a section that would go on with this step begins with the step before
    bool MayBeDone = false;        // whether the step is left out if its target is gone: the player has done it already
    FTUETargetsHandler TargetsHandler;

    Task<> RunStep(FTUESectionId section, int index);
    void CancelStep() { _isCancelled = true; }
    virtual bool IsPossibleToComplete() const { return true; }  // if false, the step is left out, or ends
    virtual bool IsGift() const { return false; }
    virtual bool CanComeAgain() const { return !IsGift(); }  // whether it may run again after its section was cut short
    virtual void ForceResolveStep(bool /*hasBegun*/) {}      // called when its section completes, in whatever way
    bool EndsSection() const { return _endsSection; }        // whether the steps after this one are left out

    std::string ClassName() const;
    virtual std::string GetFriendlyDisplayName() const;  // for analytics and testers

    static constexpr double Patience = 3;        // seconds of lasting hindrance, after which the step gives up
    static constexpr double LongestWait = 10;    // seconds of waiting for something that comes by itself
    static constexpr double LongestSearch = 15;  // seconds of touches in vain, after which the step gives up

protected:
    virtual Task<> Run() = 0;
    // Returns why the player cannot do this step just now, or null when they can. Called in each frame.
    virtual const char* Hindrance() { return nullptr; }
    // Returns why the player cannot touch this target in the level, or null when they can.
    const char* HindranceToTouch(FTUETarget* target);

    // Waits until `hasCome` is true. After LongestWait seconds it gives up, which is logged, and returns false.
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
    // These return the first target or its rectangle. If there is none, they return null, which is logged.
    FTUETarget* NeedTarget() const;
    Rectangle* NeedTargetRectangle() const;

    // Things that may stand next to a target, in the same hole of the shade. They answer to touches as always.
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

// A step that ends when a fitting message comes.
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
