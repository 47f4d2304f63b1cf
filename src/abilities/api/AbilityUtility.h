#pragma once
#include <vector>

#include "abilities/api/IAbilityService.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/scope.h"

// Sets off the abilities that were promised, each after the display of the one before. A promised turn stays in the
// save until its ability has taken effect, so no restart loses or repeats one.
class AbilityUtility : public Living {
public:
    AbilityUtility();
    void Promise(const std::vector<AbilityTurns>& turns);
    Task<> TryTriggerAbilitieSequenceAsync();  // all that were promised

private:
    void EndTurn();

    Inject<IAbilityService> _abilityService;
    Inject<IAbilityVisualiser> _abilityVisualiser;
    Saved<AbilityMapDataContainer> _save;
    bool _isUnderWay = false;  // promised abilities are being set off
    bool _hasTurn = false;     // the first turn of the save has begun, and stands there still
};
