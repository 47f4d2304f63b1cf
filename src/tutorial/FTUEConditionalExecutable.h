#pragma once
#include <memory>
#include <vector>

#include "engine/data/content.h"
#include "tutorial/conditions/FTUECondition.h"

// A section or reminder, which can run when all conditions of its chain are met. The conditions are armed one after the
// other, each when the one before is met. Conditions that are met go on watching. When one of them no longer holds, the
// chain falls back to it.
class FTUEConditionalExecutable : public AssetObject {
public:
    using Chain = std::vector<std::shared_ptr<FTUECondition>>;
    Chain Conditions;  // the conditions of the file, and those that _eventId and _calmSeconds add
    Callback<> OnMet;

    void MarkReadyForQuerying(bool isArmed);  // arms the first condition, or none
    void GoOn();                              // takes all conditions as met, for a section that has begun before
    void UpdateConditions();
    void OnConditionStatusChanged(int conditionalIndex, bool conditionsMet);
    bool MeetsConditions() const { return _currentConditionalIndex == int(Conditions.size()); }

protected:
    template <class Condition>
    bool Has() const {
        for (const auto& condition : Conditions) {
            if (dynamic_cast<const Condition*>(condition.get())) return true;
        }
        return false;
    }
    void Loaded(const Json& json, FieldReader& reader) override;

    std::string _eventId;    // if set, this runs only in this event, and again in each run of the event
    Chain _ownConditions;    // the conditions that the file lists
    float _calmSeconds = 0;  // how many seconds the level must then be in sight, with nothing over it and no touch

private:
    Chain WholeChain();
    void ArmFrom(int first);

    static constexpr int Disarmed = -1;
    int _first = 0, _currentConditionalIndex = Disarmed;  // all from _first to before the current one are met
};
