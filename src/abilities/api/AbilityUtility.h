#pragma once
#include <vector>

#include "abilities/api/IAbilityService.h"
#include "engine/base/scope.h"

// Gives several kinds of ability their turn, each after the display of the one before.
class AbilityUtility : public Living {
public:
    Task<> TryTriggerAbilitieSequenceAsync(std::vector<const std::type_info*> abilityTypes,
                                           const ITriggerContext* context = nullptr, CancelToken token = {});

private:
    Inject<IAbilityService> _abilityService;
    Inject<IAbilityVisualiser> _abilityVisualiser;
};
