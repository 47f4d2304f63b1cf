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

    bool IsNews() const { return _isNews; }
    void MarkReadyForQuerying(bool isArmed);  // from its first condition, or not at all
    void WaitForCalm();                       // only for that: what has begun goes on
    void UpdateConditions();
    void OnConditionStatusChanged(int conditionalIndex, bool conditionsMet);
    bool MeetsConditions() const { return _currentConditionalIndex == int(Conditions.size()); }
    bool GoesBefore(const FTUEConditionalExecutable& other) const;  // it lacks at most calm, and needs less of it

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
    bool _isNews = false;    // it can wait: the doorkeeper knows when it comes
    float _calmSeconds = 0;  // else, then for the level to be in sight, with nothing over it and no touch for so long

private:
    Chain WholeChain();
    void ArmFrom(int first);

    static constexpr int Disarmed = -1;
    int _first = 0, _currentConditionalIndex = Disarmed;  // all between them are met
    int _firstOfCalm = 0;
};
