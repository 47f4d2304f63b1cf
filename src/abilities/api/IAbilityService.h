#pragma once
#include <memory>
#include <optional>
#include <span>
#include <typeinfo>

#include "abilities/api/IAbilityHolder.h"
#include "engine/base/task.h"

class AbilityResult;
class ITriggerContext;

// An ability that has triggered. It takes effect when `Result` is resolved.
struct TriggerResult {
    ElementId HolderId, AbilityId;
    std::shared_ptr<AbilityResult> Result;
};

// Manages the unlocked abilities of the active Wumbles in a level.
class IAbilityService {
public:
    // Call these functions only after GetSaveDataEvent. A holder must stay alive until it is deactivated or the level
    // ends.

    virtual void ActivateHolder(IAbilityHolder& holder) = 0;
    virtual void ActivateHolders(const std::vector<IAbilityHolder*>& holders) = 0;
    virtual void DeactivateHolder(IAbilityHolder& holder) = 0;
    virtual std::span<IAbilityHolder* const> GetActiveHolders() const = 0;
    virtual std::optional<int> TryGetHolderLevel(ElementId holderId) const = 0;  // empty if the holder is not active

    // Triggers the first ability of this class that can trigger. Returns nullopt if there is none. `context` may be
    // null. The caller must pass the result to the visualiser or resolve it.
    virtual std::optional<TriggerResult> TryTriggerAbility(const std::type_info& abilityType,
                                                           const ITriggerContext* context) = 0;

    // Sets or clears a flag that makes the ability skip its chance roll the next time it could trigger in this level.
    // Returns false on error.
    virtual bool SetAbilityForceTrigger(const IAbilityHolder& holder, int abilityIndex, bool state) = 0;

protected:
    ~IAbilityService() = default;
};

class IAbilityVisualiser {
public:
    // Plays the presentation of a triggered ability, and resolves its result. If `token` is cancelled, the presentation
    // ends early, but the ability still takes effect.
    virtual Task<> AssumeResponsibilityForResultAsync(TriggerResult triggered, Callback<> onComplete = {},
                                                      CancelToken token = {}) = 0;

protected:
    ~IAbilityVisualiser() = default;
};
