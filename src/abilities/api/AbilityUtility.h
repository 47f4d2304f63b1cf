#pragma once
#include <vector>

#include "abilities/api/IAbilityService.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/scope.h"

// Gives the abilities that come only once their turn, each after the display of the one before. A turn is in the save
// from its promise until the ability has taken effect, so no restart loses or repeats one.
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
    bool _isUnderWay = false, _hasTurn = false;  // a sequence; the first of those that wait
};
