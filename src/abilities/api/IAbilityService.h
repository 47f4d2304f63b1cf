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

// Manages the abilities in a level: those that the active Wumbles have unlocked.
class IAbilityService {
public:
    // Call these functions only after GetSaveDataEvent. A holder must live as long as the level, or be deactivated.
    virtual void ActivateHolder(IAbilityHolder& holder) = 0;
    virtual void ActivateHolders(const std::vector<IAbilityHolder*>& holders) = 0;
    virtual void DeactivateHolder(IAbilityHolder& holder) = 0;
    virtual std::span<IAbilityHolder* const> GetActiveHolders() const = 0;
    virtual std::optional<int> TryGetHolderLevel(ElementId holderId) const = 0;  // empty unless the holder is active

    // Triggers the first ability of this class that can trigger, and returns nothing when none can. The context may be
    // null. The caller must hand the result to the visualiser, or resolve it.
    virtual std::optional<TriggerResult> TryTriggerAbility(const std::type_info& abilityType,
                                                           const ITriggerContext* context) = 0;

    // Forces an ability, or undoes that. A forced ability triggers at its next occasion in this level, whatever its
    // chance.
    virtual bool SetAbilityForceTrigger(const IAbilityHolder& holder, int abilityIndex, bool state) = 0;

protected:
    ~IAbilityService() = default;
};

class IAbilityVisualiser {
public:
    // Shows what an ability does, and resolves its result once. If `token` is cancelled, the display ends early, but
    // the ability still takes effect.
    virtual Task<> AssumeResponsibilityForResultAsync(TriggerResult triggered, Callback<> onComplete = {},
                                                      CancelToken token = {}) = 0;

protected:
    ~IAbilityVisualiser() = default;
};
