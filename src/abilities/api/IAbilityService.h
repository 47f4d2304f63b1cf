#pragma once
#include <memory>
#include <optional>
#include <span>
#include <typeinfo>

#include "abilities/api/IAbilityHolder.h"
#include "engine/base/task.h"

class AbilityResult;
class ITriggerContext;

// An ability has triggered. It takes effect when its result is resolved.
struct TriggerResult {
    ElementId HolderId, AbilityId;
    std::shared_ptr<AbilityResult> Result;
};

// The abilities that take part in the level: those that the active holders have unlocked.
class IAbilityService {
public:
    // Not before the level's save is handed out. A holder must live as long as the level, or be deactivated.
    virtual void ActivateHolder(IAbilityHolder& holder) = 0;
    virtual void ActivateHolders(const std::vector<IAbilityHolder*>& holders) = 0;
    virtual void DeactivateHolder(IAbilityHolder& holder) = 0;
    virtual std::span<IAbilityHolder* const> GetActiveHolders() const = 0;
    virtual std::optional<int> TryGetHolderLevel(ElementId holderId) const = 0;  // of an active one

    // Of a class derived from BaseAbility; empty when none of them triggers. The context may be null. The caller hands
    // the result to the visualiser, or resolves it.
    virtual std::optional<TriggerResult> TryTriggerAbility(const std::type_info& abilityType,
                                                           const ITriggerContext* context) = 0;

    // A forced ability triggers at its next occasion in this level, whatever its chance.
    virtual bool SetAbilityForceTrigger(const IAbilityHolder& holder, int abilityIndex, bool state) = 0;

protected:
    ~IAbilityService() = default;
};

class IAbilityVisualiser {
public:
    // Shows what an ability does and resolves its result, once. The token cuts the display short, not the effect.
    virtual Task<> AssumeResponsibilityForResultAsync(TriggerResult triggered, Callback<> onComplete = {},
                                                      CancelToken token = {}) = 0;

protected:
    ~IAbilityVisualiser() = default;
};
