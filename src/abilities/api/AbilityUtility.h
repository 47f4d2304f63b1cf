#pragma once
#include <vector>

#include "abilities/api/IAbilityService.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/scope.h"

// Triggers the abilities that are due in a new level or at a checkpoint, one after the other. AbilityTurns names them.
// Each stays in the save until its turn is over, so a restart neither loses nor repeats it.
class AbilityUtility : public LivingObject {
public:
    AbilityUtility();
    void Promise(const std::vector<AbilityTurns>& turns);
    Task<> TryTriggerAbilitieSequenceAsync();  // tries to trigger all promised abilities

private:
    void EndTurn();

    Inject<IAbilityService> _abilityService;
    Inject<IAbilityVisualiser> _abilityVisualiser;
    Saved<AbilityMapDataContainer> _save;
    bool _isUnderWay = false;  // whether promised abilities are being triggered
    bool _hasTurn = false;     // whether the first turn in the save has begun and is not erased yet
};
