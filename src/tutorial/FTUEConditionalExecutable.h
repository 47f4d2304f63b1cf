#pragma once
#include <memory>
#include <vector>

#include "engine/data/content.h"
#include "tutorial/conditions/FTUECondition.h"

// A section or a soft reminder of the tutorial. It can run when all its conditions are met. The conditions form a
// chain: each begins to watch when the condition before it is met, and goes on watching after it is met itself. When a
// condition no longer holds, the chain falls back to that condition.
class FTUEConditionalExecutable : public AssetObject {
public:
    using Chain = std::vector<std::shared_ptr<FTUECondition>>;
    Chain Conditions;  // the conditions of the file, and those that _eventId and _calmSeconds add
    Callback<> OnMet;

    void MarkReadyForQuerying(bool isArmed);  // begins to watch the chain anew, or stops watching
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

    std::string _eventId;    // if set, the section or reminder runs only in the event with this id
    Chain _ownConditions;    // the conditions that the file lists
    float _calmSeconds = 0;  // for how many seconds the level must have been in sight and untouched

private:
    Chain WholeChain();
    void ArmFrom(int first);

    static constexpr int Disarmed = -1;
    int _first = 0, _currentConditionalIndex = Disarmed;  // conditions from _first to the current one are watched
};
