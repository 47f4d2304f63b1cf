#pragma once
#include "abilities/api/IAbilityService.h"

// For where no ability ever triggers. Levels have no other yet.
class DummyAbilityService : public Living, public IAbilityService, public IAbilityVisualiser {
public:
    std::optional<TriggerResult> TryTriggerAbility(const std::type_info&, const ITriggerContext*) override {
        return {};
    }
    Task<> AssumeResponsibilityForResultAsync(TriggerResult, Callback<> onComplete, CancelToken) override {
        onComplete();
        co_return;
    }
};
