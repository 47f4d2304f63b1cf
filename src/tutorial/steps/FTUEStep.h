#pragma once
#include "core/application/FromLevel.h"
#include "core/text/LocID.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/TutorialTypes.h"
#include "engine/base/task.h"
#include "engine/data/content.h"
#include "tutorial/targets/FTUETargetsHandler.h"

class TollmarkUIPanelService;

// One instruction of a section. The base says its line, points at its targets and limits what can be touched; a kind of
// step does the work in Run. A step that the player cannot do ends by itself after a moment; see Hindrance.
class FTUEStep : public Living {
public:
    LocID Dialogue;                   // none: the guide goes
    Vec2 DialogueDisplayPos{0, 380};  // from the middle of the screen; the box makes way for the targets
    bool EnableDialogueDarkenator = false;
    bool NeedsStepBefore = false;  // no section goes on later with it, but with the one before
    bool MayBeDone = false;        // by a quick player: without its target it is left out
    FTUETargetsHandler TargetsHandler;

    Task<> RunStep(FTUESectionId section, int index);
    void CancelStep() { _isCancelled = true; }
    virtual bool IsPossibleToComplete() const { return true; }  // else it is left out, or ends
    virtual bool IsGift() const { return false; }
    virtual bool CanComeAgain() const { return !IsGift(); }  // when its section goes on after it was cut short
    virtual void ForceResolveStep(bool /*hasBegun*/) {}      // at the end of its section, however that came
    bool EndsSection() const { return _endsSection; }        // what would follow makes no sense

    std::string ClassName() const;
    virtual std::string GetFriendlyDisplayName() const;  // for analytics and testers

    static constexpr double Patience = 3;        // seconds of hindrance on end
    static constexpr double LongestWait = 10;    // for something that is to come by itself
    static constexpr double LongestSearch = 15;  // from the first touch beside what it wants to the last

protected:
    virtual Task<> Run() = 0;
    // What keeps the player from doing it just now; null when nothing does. Asked in each frame.
    virtual const char* Hindrance() { return nullptr; }
    const char* HindranceToTouch(FTUETarget* target);  // a thing in the level

    // False, and a line in the log, when it has not come within LongestWait.
    template <class Condition>
    Task<bool> WaitFor(const char* what, Condition hasCome) {
        for (Seconds limit(LongestWait); !hasCome(); co_await nextFrame()) {
            if (!limit.over()) continue;
            GiveUp(format("{} has not come", what));
            co_return false;
        }
        co_return true;
    }
    std::string LogPrefix() const;
    void GiveUp(std::string_view reason) const;
    // Of the first target. Null, and a line in the log, when there is none.
    FTUETarget* NeedTarget() const;
    Rectangle* NeedTargetRectangle() const;

    // What may stand beside a target, in its light, and answers there as always.
    static constexpr auto InTheLight = WorldSpaceTouchableTypes::Worker | WorldSpaceTouchableTypes::LevelCurrency |
                                       WorldSpaceTouchableTypes::RegularBox | WorldSpaceTouchableTypes::Obstacles;
    WorldSpaceTouchableTypes _worldSpaceTouchableTypes = WorldSpaceTouchableTypes::None;  // all when nothing is dimmed
    bool _allowButtonInputs = true;
    bool _endsSection = false;
    FromLevel<TollmarkUIPanelService> _panelService;

private:
    bool IsDone() const;
    Task<> Watch(Task<> work);

    FTUESectionId _section{};
    int _index = 0;
    bool _isCancelled = false;
};

// A step that is done with a message.
template <class Message>
class FTUEStep_WaitForEvent : public FTUEStep {
protected:
    virtual bool HasEventMetConditions(const Message&) const { return true; }
    Task<> Run() override {
        _hasMetConditions = false;
        auto hear = [this](const Message& message) { _hasMetConditions |= HasEventMetConditions(message); };
        const Listening<Message, decltype(hear)> listening(hear);
        co_await until([this] { return _hasMetConditions; });
    }

    bool _hasMetConditions = false;
};
