#pragma once
#include "abilities/api/IAbilityService.h"
#include "core/save/data/Record.h"
#include "engine/base/scope.h"

class BaseAbilityProcessor;
class ITimeService;
struct AbilityHolderLevelChangedEvent;
struct AbilityLevelData;
struct AbilityMapDataContainer;

// Manages a processor, triggers and a save record for each unlocked ability of each active Wumble. When an ability
// triggers, its processor creates the result. Results of automatic triggers are passed to the visualiser.
class AbilityService : public LivingObject, public IAbilityService {
public:
    AbilityService();
    ~AbilityService() override;
    void end() override;

    void ActivateHolder(IAbilityHolder& holder) override;
    void ActivateHolders(const std::vector<IAbilityHolder*>& holders) override;
    void DeactivateHolder(IAbilityHolder& holder) override;
    std::span<IAbilityHolder* const> GetActiveHolders() const override { return _activeHolders; }
    std::optional<int> TryGetHolderLevel(ElementId holderId) const override;
    std::optional<TriggerResult> TryTriggerAbility(const std::type_info& abilityType,
                                                   const ITriggerContext* context) override;
    bool SetAbilityForceTrigger(const IAbilityHolder& holder, int abilityIndex, bool state) override;

private:
    struct ActiveAbility;

    IAbilityHolder* FindHolder(ElementId holderId) const;
    ActiveAbility* FindAbility(int64_t instanceId) const;
    bool AddHolder(IAbilityHolder& holder);
    bool ActivateAbility(ElementId holderId, int level, const BaseAbility& ability);
    Saved<AbilityLevelData> RecordFor(ElementId holderId, const BaseAbility& ability, Saved<AbilityLevelData> fresh);
    void DeactivateAbility(int64_t instanceId);
    void OnHolderLevelChanged(const AbilityHolderLevelChangedEvent& change);

    void TestAutomaticTrigger(int64_t instanceId, const ITriggerContext& context);
    bool MayTrigger(const ActiveAbility& active, const ITriggerContext* context) const;
    std::optional<TriggerResult> Gather(const ActiveAbility& active, const ITriggerContext* context);
    void StampLastUse(int64_t instanceId);

    Inject<Scope> _scope;
    Inject<ITimeService> _timeService;
    Inject<IAbilityVisualiser> _abilityVisualiser;
    Saved<AbilityMapDataContainer> _abilityDataContainer;
    std::vector<IAbilityHolder*> _activeHolders;                   // in activation order
    std::vector<std::unique_ptr<ActiveAbility>> _activeAbilities;  // in activation order
    Cancellation _level;  // cancelled when the level is destroyed; results cannot be resolved after that
};
