#include "abilities/framework/AbilityService.h"

#include "abilities/api/AbilityMessages.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/MakeInScope.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/time/ITimeService.h"
#include "core/util/ClassName.h"
#include "engine/base/log.h"

struct AbilityService::ActiveAbility {
    int64_t InstanceId;
    const BaseAbility& Ability;
    int Level;
    Saved<AbilityLevelData> SaveData;
    // Owned by the scope, because a pending result may need it after the Wumble is deactivated.
    BaseAbilityProcessor& Processor;
    std::vector<std::unique_ptr<LivingObject>> AutomaticTriggers;
    std::vector<std::unique_ptr<IAbilityPrerequisite>> OwnPrerequisites;
};

AbilityService::AbilityService() {
    on([this](const GetSaveDataEvent& save) { _abilityDataContainer = save.GetSaveData<AbilityMapDataContainer>(); });
    on(&AbilityService::OnHolderLevelChanged);
}

AbilityService::~AbilityService() = default;

void AbilityService::end() {
    _level.cancel();
    _activeAbilities.clear();
    _activeHolders.clear();
    LivingObject::end();
}

IAbilityHolder* AbilityService::FindHolder(ElementId holderId) const {
    for (IAbilityHolder* holder : _activeHolders) {
        if (holder->Id() == holderId) return holder;
    }
    return nullptr;
}

AbilityService::ActiveAbility* AbilityService::FindAbility(int64_t instanceId) const {
    for (const auto& active : _activeAbilities) {
        if (active->InstanceId == instanceId) return active.get();
    }
    return nullptr;
}

std::optional<int> AbilityService::TryGetHolderLevel(ElementId holderId) const {
    if (const IAbilityHolder* holder = FindHolder(holderId)) return holder->Level();
    return {};
}

void AbilityService::ActivateHolder(IAbilityHolder& holder) {
    if (AddHolder(holder)) publish(ActiveAbilitiesUpdatedEvent{});
}

void AbilityService::ActivateHolders(const std::vector<IAbilityHolder*>& holders) {
    for (IAbilityHolder* holder : holders) AddHolder(*holder);
    publish(ActiveAbilitiesUpdatedEvent{});
}

bool AbilityService::AddHolder(IAbilityHolder& holder) {
    if (FindHolder(holder.Id())) return false;
    for (int index = 0; index < holder.AbilityCount(); ++index) {
        const BaseAbility* ability = holder.GetAbility(index);
        if (!ability || !holder.IsAbilityUnlocked(index)) continue;
        if (!ActivateAbility(holder.Id(), holder.Level(), *ability)) {
            logError("[AbilityService] Unable to activate ability '{}' (Index {}) for the holder '{}'",
                     ability->ToString(), index, holder.ToString());
        }
    }
    _activeHolders.push_back(&holder);
    return true;
}

bool AbilityService::ActivateAbility(ElementId holderId, int level, const BaseAbility& ability) {
    const auto refuse = [&](const std::string& reason) {
        logError("[AbilityService] Unable to add '{}' for the holder '{}' as {}", ability.ToString(),
                 holderId.ToString(), reason);
        return false;
    };
    const int64_t instanceId = GetAbilityInstanceId(holderId, ability.Id);
    if (FindAbility(instanceId)) return refuse(format("there is a conflict with ID {}", instanceId));
    if (!ability.Processor) return refuse("there is no processor assigned to the ability");
    auto* processor = MakeInScope<BaseAbilityProcessor>(ability.Processor, *_scope);
    const std::string processorName = ability.Processor.ToString();
    if (!processor) return refuse(format("we were unable to setup an instance of the processor '{}'", processorName));

    const Saved<AbilityLevelData> record = RecordFor(holderId, ability, processor->NewLevelData());
    processor->AssignAbilityData(ability);
    processor->AssignLevelData(record);
    if (!processor->IsValid()) {
        processor->end();
        return refuse(format("the instantiated processor '{}' was invalid after setup", processorName));
    }

    ActiveAbility& active = *_activeAbilities.emplace_back(
        std::make_unique<ActiveAbility>(ActiveAbility{instanceId, ability, level, record, *processor, {}, {}}));
    for (const EventAutomaticTriggerGenerator& generator : ability.AutomaticTriggers) {
        active.AutomaticTriggers.push_back(generator.Build(callback(
            [this, instanceId](const ITriggerContext& context) { TestAutomaticTrigger(instanceId, context); })));
    }
    const Scope::Injecting injecting(*_scope);
    for (const auto& generator : ability.Prerequisites.ComplexPrerequisites)
        active.OwnPrerequisites.push_back(generator->Build());
    return true;
}

// Returns the ability's record from the save. If there is none, or it has the wrong class, stores `fresh` in the save
// and returns it.
Saved<AbilityLevelData> AbilityService::RecordFor(ElementId holderId, const BaseAbility& ability,
                                                  Saved<AbilityLevelData> fresh) {
    const auto [entry, isNew] =
        _abilityDataContainer->AbilitySaveData.try_emplace(GetAbilityInstanceId(holderId, ability.Id), fresh);
    const AbilityLevelData *saved = entry->second.get(), *wanted = fresh.get();
    if (!isNew && (!saved || typeid(*saved) != typeid(*wanted))) {
        logWarning(
            "[AbilityService] The existing save data for '{}' for the holder '{}' was of the type '{}' when it's "
            "expecting '{}'. Creating new save data object",
            ability.ToString(), holderId.ToString(), saved ? ClassName(typeid(*saved)) : "",
            ClassName(typeid(*wanted)));
        entry->second = fresh;
    }
    return entry->second;
}

void AbilityService::DeactivateHolder(IAbilityHolder& holder) {
    IAbilityHolder* active = FindHolder(holder.Id());
    if (!active) return;
    std::erase_if(_activeAbilities,
                  [&](const auto& ability) { return HolderOfInstance(ability->InstanceId) == holder.Id(); });
    std::erase(_activeHolders, active);
    publish(ActiveAbilitiesUpdatedEvent{});
}

void AbilityService::DeactivateAbility(int64_t instanceId) {
    std::erase_if(_activeAbilities, [&](const auto& ability) { return ability->InstanceId == instanceId; });
}

void AbilityService::OnHolderLevelChanged(const AbilityHolderLevelChangedEvent& change) {
    const IAbilityHolder* holder = FindHolder(change.HolderId);
    if (!holder) return;
    for (int index = 0; index < holder->AbilityCount(); ++index) {
        const BaseAbility* ability = holder->GetAbility(index);
        if (!ability) continue;
        const int64_t instanceId = GetAbilityInstanceId(change.HolderId, ability->Id);
        if (!holder->IsAbilityUnlocked(index)) {
            DeactivateAbility(instanceId);
        } else if (ActiveAbility* active = FindAbility(instanceId)) {
            active->Level = change.NewLevel;
        } else if (!ActivateAbility(change.HolderId, change.NewLevel, *ability)) {
            logError(
                "[AbilityService] Ability holder '{}' unlocked the ability '{}' but is unable to activate it for use",
                holder->ToString(), ability->ToString());
        }
    }
}

bool AbilityService::SetAbilityForceTrigger(const IAbilityHolder& holder, int abilityIndex, bool state) {
    const BaseAbility* ability = holder.GetAbility(abilityIndex);
    if (!_abilityDataContainer) {
        logError(
            "[AbilityService] Unable to set the forced trigger state for '{}' for the ability {}, there is no loaded "
            "save data",
            holder.ToString(), ability ? ability->ToString() : "");
        return false;
    }
    if (!ability) {
        logError(
            "[AbilityService] Unable to set the forced trigger state for '{}' as the supplied ability data is missing",
            holder.ToString());
        return false;
    }
    _abilityDataContainer->SetForcedTrigger(GetAbilityInstanceId(holder.Id(), ability->Id), state);
    return true;
}

std::optional<TriggerResult> AbilityService::TryTriggerAbility(const std::type_info& abilityType,
                                                               const ITriggerContext* context) {
    // Loop by index, because a processor may publish messages that change the list.
    for (size_t i = 0; i < _activeAbilities.size(); ++i) {
        const ActiveAbility& active = *_activeAbilities[i];
        if (typeid(active.Ability) != abilityType || !MayTrigger(active, context)) continue;
        if (auto triggered = Gather(active, context)) return triggered;
    }
    return {};
}

void AbilityService::TestAutomaticTrigger(int64_t instanceId, const ITriggerContext& context) {
    const ActiveAbility& active = *FindAbility(instanceId);  // never null: an ability's triggers are destroyed with it
    if (!MayTrigger(active, &context)) return;
    const std::optional<TriggerResult> triggered = Gather(active, &context);
    if (!triggered) {
        return logError(
            "[AbilityService] Ability '{}' passed the pre-requisite tests but was unable to generate a result object "
            "that could be used",
            instanceId);
    }
    logInfo("[AbilityService] Successful use of Ability '{}'", instanceId);
    run(_abilityVisualiser->AssumeResponsibilityForResultAsync(*triggered));
}

bool AbilityService::MayTrigger(const ActiveAbility& active, const ITriggerContext* context) const {
    for (const auto* prerequisites : {&active.Ability.Prerequisites.SimplePrerequisites, &active.OwnPrerequisites}) {
        for (const auto& prerequisite : *prerequisites) {
            if (prerequisite && !prerequisite->Evaluate(*active.SaveData, _timeService->Now())) return false;
        }
    }
    return active.Processor.CanActivate(context, active.Level) &&
           (_abilityDataContainer->HasForcedTrigger(active.InstanceId) || active.Processor.DoesTick(active.Level));
}

std::optional<TriggerResult> AbilityService::Gather(const ActiveAbility& active, const ITriggerContext* context) {
    const int64_t instanceId = active.InstanceId;
    BaseAbilityProcessor* processor = &active.Processor;
    const std::shared_ptr<AbilityResult> result = processor->GatherAbilityResults(context, active.Level);
    if (!result) return {};
    _abilityDataContainer->SetForcedTrigger(instanceId, false);

    const ElementId holderId = HolderOfInstance(instanceId), abilityId = AbilityOfInstance(instanceId);
    result->ResolveToken = _level;
    result->AddResolver(callback([processor, holderId, abilityId](AbilityResult& resolved) {
        processor->ResolveAbilityResults(resolved);
        publish(AbilityResolvedEvent{holderId, abilityId, resolved.shared_from_this()});
    }));
    result->AddOnMarkComplete(callback([this, instanceId] { StampLastUse(instanceId); }));
    processor->OnAbilityTriggered(*result);
    publish(AbilityTriggeredEvent{holderId, abilityId, result});
    return TriggerResult{holderId, abilityId, result};
}

void AbilityService::StampLastUse(int64_t instanceId) {
    if (const ActiveAbility* active = FindAbility(instanceId)) {
        active->SaveData->LastActivatedTime = _timeService->Now();
    } else {
        logError("[AbilityService] Unable to flag ability instance '{}' as used, unable to find the ability data",
                 instanceId);
    }
}
