#include "tutorial/FTUEConditionalExecutable.h"

#include "tutorial/conditions/InterfaceConditions.h"

CONTENT(FTUEConditionalExecutable, Conditions, "calmSeconds", _calmSeconds)

// One that could not be made has been logged. An asset that is changed while it plays comes here again, and adds
// nothing twice.
void FTUEConditionalExecutable::Loaded(const Json&, FieldReader&) {
    std::erase(Conditions, nullptr);
    if (_calmSeconds <= 0 || Has<FTUECondition_PlayerIsNotNavigatingUI>()) return;
    _firstOfCalm = int(Conditions.size());
    AddCondition(R"({"type": "FTUECondition_HUDPanelIsActive"})");
    AddCondition(R"({"type": "FTUECondition_PlayerIsNotNavigatingUI"})");
    AddCondition(
        format(R"({{"type": "FTUECondition_PlayerIdleForXSeconds", "_secondsUntilTriggered": {}}})", _calmSeconds));
}

bool FTUEConditionalExecutable::GoesBefore(const FTUEConditionalExecutable& other) const {
    return _firstOfCalm > 0 && _currentConditionalIndex >= _firstOfCalm && _calmSeconds < other._calmSeconds;
}

void FTUEConditionalExecutable::AddCondition(std::string_view json) {
    fromJson(Conditions.emplace_back(), json, {address()});
}

// Also an armed chain is disarmed first: else one of its later conditions could complete it alone.
void FTUEConditionalExecutable::MarkReadyForQuerying(bool isArmed) {
    for (const auto& condition : Conditions) condition->Disable();
    _currentConditionalIndex = Disarmed;
    if (isArmed) ArmFrom(0);
}

void FTUEConditionalExecutable::WaitForCalm() {
    MarkReadyForQuerying(false);
    ArmFrom(_firstOfCalm);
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
