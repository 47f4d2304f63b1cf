#pragma once
#include <memory>
#include <vector>

#include "engine/data/content.h"
#include "tutorial/conditions/FTUECondition.h"

// The base class of tutorial sections and soft reminders, which can run when all their conditions are met. The
// conditions form a chain: each is armed when the previous one is met, and stays armed. If a condition stops being met,
// the chain falls back to it.
class FTUEConditionalExecutable : public AssetObject {
public:
    using Chain = std::vector<std::shared_ptr<FTUECondition>>;
    Chain Conditions;  // the conditions in the asset file, plus those that _eventId and _calmSeconds add
    Callback<> OnMet;

    void MarkReadyForQuerying(bool isArmed);  // arms the chain from its first condition, or disarms it
    void GoOn();                              // treats all conditions as met, to resume an interrupted section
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

    std::string _eventId;    // if set, the section or reminder runs only in the event with this ID
    Chain _ownConditions;    // the conditions in the asset file
    float _calmSeconds = 0;  // if set, the player must be idle in the level for this many seconds, with no popup open

private:
    Chain WholeChain();
    void ArmFrom(int first);

    static constexpr int Disarmed = -1;
    int _first = 0, _currentConditionalIndex = Disarmed;  // the conditions from _first to the current one are armed
};
