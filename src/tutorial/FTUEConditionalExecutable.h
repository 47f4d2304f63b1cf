#pragma once
#include <memory>
#include <vector>

#include "engine/data/content.h"
#include "tutorial/conditions/FTUECondition.h"

// What waits behind a chain of conditions. They are armed one after the other, each when the one before is met. Those
// that are met go on watching, and the chain falls back to the first that holds no longer.
class FTUEConditionalExecutable : public AssetObject {
public:
    std::vector<std::unique_ptr<FTUECondition>> Conditions;
    Callback<> OnMet;

    void MarkReadyForQuerying(bool isArmed);  // from its first condition, or not at all
    void WaitForCalm();                       // only for that: what has begun goes on
    void UpdateConditions();
    void OnConditionStatusChanged(int conditionalIndex, bool conditionsMet);
    bool MeetsConditions() const { return _currentConditionalIndex == int(Conditions.size()); }
    bool GoesBefore(const FTUEConditionalExecutable& other) const;  // it lacks at most calm, and needs less of it

protected:
    void AddCondition(std::string_view json);
    template <class Condition>
    bool Has() const {
        for (const auto& condition : Conditions) {
            if (dynamic_cast<const Condition*>(condition.get())) return true;
        }
        return false;
    }
    void Loaded(const Json& json, FieldReader& reader) override;

    // Above 0, the chain ends with three more conditions: the level is in sight, nothing lies over it, and no touch has
    // come for so long.
    float _calmSeconds = 0;

private:
    void ArmFrom(int first);

    static constexpr int Disarmed = -1;
    int _first = 0, _currentConditionalIndex = Disarmed;  // all between them are met
    int _firstOfCalm = 0;
};
