#include "tutorial/FTUEConditionalExecutable.h"

#include "tutorial/conditions/CalmConditions.h"
#include "tutorial/conditions/CampaignConditions.h"

CONTENT(FTUEConditionalExecutable, "eventId", _eventId, "Conditions", _ownConditions, "calmSeconds", _calmSeconds)

// Also called when remote config changes the asset at runtime. The chain may already be armed then.
void FTUEConditionalExecutable::Loaded(const Json&, FieldReader&) {
    const bool wasArmed = _currentConditionalIndex != Disarmed;
    MarkReadyForQuerying(false);
    std::erase(_ownConditions, nullptr);  // conditions that failed to load; the errors have been logged
    Conditions = WholeChain();
    if (wasArmed) MarkReadyForQuerying(true);
}

FTUEConditionalExecutable::Chain FTUEConditionalExecutable::WholeChain() {
    Chain chain;
    if (!_eventId.empty()) {
        chain.push_back(std::make_shared<FTUECondition_AllowInLTE>());
        chain.push_back(std::make_shared<FTUECondition_OnlyInLTE>());
        chain.push_back(std::make_shared<FTUECondition_HasEnteredLTE>(_eventId));
    }
    chain.insert(chain.end(), _ownConditions.begin(), _ownConditions.end());
    if (_calmSeconds > 0) {
        chain.push_back(std::make_shared<FTUECondition_HUDPanelIsActive>());
        chain.push_back(std::make_shared<FTUECondition_PlayerIsNotNavigatingUI>());
        chain.push_back(std::make_shared<FTUECondition_PlayerIdleForXSeconds>(_calmSeconds));
    }
    return chain;
}

// Disarms every condition first, even when re-arming the chain. Otherwise a later condition that is still armed could
// complete the chain on its own.
void FTUEConditionalExecutable::MarkReadyForQuerying(bool isArmed) {
    for (const auto& condition : Conditions) condition->Disable();
    _currentConditionalIndex = Disarmed;
    if (isArmed) ArmFrom(0);
}

void FTUEConditionalExecutable::GoOn() {
    MarkReadyForQuerying(false);
    ArmFrom(int(Conditions.size()));
}

void FTUEConditionalExecutable::ArmFrom(int first) {
    _first = _currentConditionalIndex = first;
    if (first < int(Conditions.size())) Conditions[size_t(first)]->Arm(*this, first);
}

void FTUEConditionalExecutable::UpdateConditions() {
    for (int i = _first; i <= _currentConditionalIndex && i < int(Conditions.size()); ++i)
        Conditions[size_t(i)]->Update();
}

void FTUEConditionalExecutable::OnConditionStatusChanged(int conditionalIndex, bool conditionsMet) {
    const int next = conditionalIndex + 1;
    for (size_t i = size_t(next); i < Conditions.size(); ++i) Conditions[i]->Disable();
    _currentConditionalIndex = conditionsMet ? next : conditionalIndex;
    if (MeetsConditions())
        OnMet();
    else if (conditionsMet)
        Conditions[size_t(next)]->Arm(*this, next);
}
