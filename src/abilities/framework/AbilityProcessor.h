#pragma once
#include "abilities/api/AbilityResult.h"
#include "abilities/framework/TriggerMessageType.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/scope.h"

// Implements an ability for one Wumble: whether it triggers, with which result, and what the result does. Processors
// are created after all services of the level, so they can inject any of them. All processors derive from
// TypedAbilityProcessor.
//
// In these functions, `context` may be null, and `level` is the Wumble's level, from 0.
class BaseAbilityProcessor : public LivingObject {
public:
    virtual bool IsValid() const = 0;
    virtual Saved<AbilityLevelData> NewLevelData() const = 0;  // creates an empty save record for this ability
    virtual void AssignAbilityData(const BaseAbility& ability) = 0;
    virtual void AssignLevelData(const Saved<AbilityLevelData>& levelData) = 0;

    virtual bool CanActivate(const ITriggerContext* context, int level) = 0;
    virtual bool DoesTick(int /*level*/) { return true; }  // rolls the trigger chance; skipped if the trigger is forced
    virtual std::shared_ptr<AbilityResult> GatherAbilityResults(const ITriggerContext* context, int level) = 0;
    virtual void OnAbilityTriggered(AbilityResult& result) = 0;
    virtual void ResolveAbilityResults(AbilityResult& result) = 0;

protected:
    std::string Name() const;  // the processor's class name, for the log
    std::string WrongContextText(const std::type_info& ability, const ITriggerContext* context,
                                 const std::type_info& expected) const;
    virtual void ReportWrongContext(const std::string& text) const;
    void ReportWrongResult(const AbilityResult& result, const std::type_info& expected) const;
};

struct AnyCause {};  // for abilities that do not need to know what triggered them

// Downcasts the ability, its cause, its result and its save record to their concrete types for the derived processor.
// TCause is a message, a class derived from ITriggerContext, or AnyCause.
template <class TAbility, class TResult, class TCause = AnyCause, class TLevelData = AbilityLevelData>
class TypedAbilityProcessor : public BaseAbilityProcessor {
public:
    TypedAbilityProcessor() {
        if constexpr (isMessage) RegisterTriggerMessage<TCause>();
    }
    bool IsValid() const override { return _abilityData && _levelData; }
    Saved<AbilityLevelData> NewLevelData() const final { return Saved<TLevelData>(new TLevelData); }
    void AssignAbilityData(const BaseAbility& ability) final { _abilityData = dynamic_cast<const TAbility*>(&ability); }
    void AssignLevelData(const Saved<AbilityLevelData>& levelData) final { _levelData = levelData.as<TLevelData>(); }

    bool CanActivate(const ITriggerContext* context, int level) override {
        const TCause* cause = CauseIn(context);
        return cause && CanActivateOn(*cause, level);
    }
    std::shared_ptr<AbilityResult> GatherAbilityResults(const ITriggerContext* context, int level) final {
        if (const TCause* cause = CauseIn(context)) return Gather(*cause, level);
        ReportWrongContext(WrongContextText(typeid(TAbility), context, typeid(TCause)));
        return nullptr;
    }
    void OnAbilityTriggered(AbilityResult& result) final { OnTriggered(dynamic_cast<TResult&>(result)); }
    void ResolveAbilityResults(AbilityResult& result) final {
        if (auto* own = dynamic_cast<TResult*>(&result)) return Resolve(*own);
        ReportWrongResult(result, typeid(TResult));
    }

protected:
    virtual bool CanActivateOn(const TCause&, int /*level*/) { return true; }
    // Returns what the ability is about to do, or null if there is nothing to do.
    virtual std::shared_ptr<TResult> Gather(const TCause& cause, int level) = 0;
    virtual void OnTriggered(TResult&) {}       // called before AbilityTriggeredEvent is published
    virtual void Resolve(TResult& result) = 0;  // applies the ability's effect

    const TAbility* _abilityData = nullptr;
    Saved<TLevelData> _levelData;

private:
    static constexpr bool isMessage = !std::is_same_v<TCause, AnyCause> && !std::is_base_of_v<ITriggerContext, TCause>;

    static const TCause* CauseIn(const ITriggerContext* context) {
        if constexpr (std::is_same_v<TCause, AnyCause>) {
            static constexpr AnyCause any;
            return &any;
        } else if constexpr (std::is_base_of_v<ITriggerContext, TCause>) {
            return dynamic_cast<const TCause*>(context);
        } else {
            const auto* event = dynamic_cast<const EventTriggerContext<TCause>*>(context);
            return event ? &event->Event : nullptr;
        }
    }
};
