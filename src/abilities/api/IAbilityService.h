#pragma once
#include <memory>
#include <optional>
#include <typeinfo>

#include "core/config/ElementId.h"
#include "engine/base/task.h"

class AbilityResult;

// What an ability needs to know about the cause of its trigger; each kind has a class of its own.
class ITriggerContext {
public:
    virtual ~ITriggerContext() = default;
};

// An ability has triggered. It takes effect when its result is resolved.
struct TriggerResult {
    ElementId HolderId, AbilityId;
    std::shared_ptr<AbilityResult> Result;
};

// The abilities that take part in the level.
class IAbilityService {
public:
    // Of a class derived from BaseAbility; empty when none of them triggers. The context may be null.
    virtual std::optional<TriggerResult> TryTriggerAbility(const std::type_info& abilityType,
                                                           const ITriggerContext* context) = 0;

protected:
    ~IAbilityService() = default;
};

class IAbilityVisualiser {
public:
    // Shows what an ability does and resolves its result, once.
    virtual Task<> AssumeResponsibilityForResultAsync(TriggerResult triggered, Callback<> onComplete = {},
                                                      CancelToken token = {}) = 0;

protected:
    ~IAbilityVisualiser() = default;
};
