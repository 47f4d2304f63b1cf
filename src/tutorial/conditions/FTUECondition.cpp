#include "tutorial/conditions/FTUECondition.h"

#include "tutorial/FTUEConditionalExecutable.h"

void FTUECondition::Arm(FTUEConditionalExecutable& chain, int index) {
    _armed.emplace();
    _chain = &chain;
    _index = index;
    _conditionsMet = false;
    Initialise();
    Recheck();
}

void FTUECondition::Disable() {
    _armed.reset();
    _chain = nullptr;
    _conditionsMet = false;
}

void FTUECondition::Recheck() {
    if (HaveConditionsBeenMet() == _conditionsMet) return;
    _conditionsMet = !_conditionsMet;
    if (_chain) _chain->OnConditionStatusChanged(_index, _conditionsMet);
}
