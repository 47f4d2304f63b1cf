#pragma once
#include <vector>

#include "abilities/api/IAbilityService.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/scope.h"

// Triggers the abilities that are due when a new level starts or a checkpoint opens, one after the other. Promise()
// adds them to a queue in the save, so a restart neither skips nor repeats an ability.
class AbilityUtility : public LivingObject {
public:
    AbilityUtility();
    void Promise(const std::vector<AbilityTurns>& turns);
    Task<> TryTriggerAbilitieSequenceAsync();  // triggers the queued abilities, and skips those that cannot trigger

private:
    void EndTurn();

    Inject<IAbilityService> _abilityService;
    Inject<IAbilityVisualiser> _abilityVisualiser;
    Saved<AbilityMapDataContainer> _save;
    bool _isUnderWay = false;  // whether the queue is being processed
    bool _hasTurn = false;     // whether the first ability in the queue has started
};
