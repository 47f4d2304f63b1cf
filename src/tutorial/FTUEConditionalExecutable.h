#pragma once
#include <memory>
#include <vector>

#include "engine/data/content.h"
#include "tutorial/conditions/FTUECondition.h"

// What waits behind a chain of conditions. They are armed one after the other, each when the one before is met. Those
// that are met go on watching, and the chain falls back to the first that holds no longer.
class FTUEConditionalExecutable : public AssetObject {
public:
    using Chain = std::vector<std::shared_ptr<FTUECondition>>;
    Chain Conditions;  // all of them
    Callback<> OnMet;

    void MarkReadyForQuerying(bool isArmed);  // from its first condition, or not at all
    void GoOn();                              // it has begun already, so it waits for nothing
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

    std::string _eventId;    // if any, it comes only in this event, and in each run of it
    Chain _ownConditions;    // what else it waits for
    float _calmSeconds = 0;  // then for the level to be in sight, with nothing over it and no touch for so long

private:
    Chain WholeChain();
    void ArmFrom(int first);

    static constexpr int Disarmed = -1;
    int _first = 0, _currentConditionalIndex = Disarmed;  // all between them are met
};
