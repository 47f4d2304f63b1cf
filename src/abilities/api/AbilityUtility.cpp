#include "abilities/api/AbilityUtility.h"

Task<> AbilityUtility::TryTriggerAbilitieSequenceAsync(std::vector<const std::type_info*> abilityTypes,
                                                       const ITriggerContext* context, CancelToken token) {
    for (const std::type_info* type : abilityTypes) {
        const std::optional<TriggerResult> triggered = _abilityService->TryTriggerAbility(*type, context);
        if (!triggered) continue;
        co_await _abilityVisualiser->AssumeResponsibilityForResultAsync(*triggered, {}, token);
        if (token.cancelled()) co_return;
    }
}
