// Friendship: when workers merge, there is a chance that the frontmost obstacle in their section takes N seconds of the
// merged worker's damage.

#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "abilities/framework/ObstacleSearch.h"
#include "level/api/WorkerMessages.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerInstanceBase.h"

namespace {
struct FriendshipAbility : BaseAbility {
    ValuesPerLevel TriggerChancePerLevel, DamageDurationPerLevel;

    std::string GetScalableDisplayValue(int level) const override {
        return DurationAtLevel(DamageDurationPerLevel, level, ScaledStatDisplayFormat);
    }
};

struct FriendshipAbilityResult : DamageTargetsResult {  // has exactly one target
    GridVector IdPos;                                   // the cell of the merged worker

    Json GetAbilityData() const override {
        Json data = Json::object();
        data.set("IdPos", toJson(IdPos));
        data.set("TargetPos", toJson(Targets.front().IdPos));
        data.set("Damage", Targets.front().Damage);
        data.set("TargetCount", TargetCount());
        return data;
    }
};

class FriendshipProcessor
    : public TypedAbilityProcessor<FriendshipAbility, FriendshipAbilityResult, WorkersMergedEvent> {
    bool CanActivateOn(const WorkersMergedEvent& merge, int) override {
        const WorkerInstanceBase* worker = WorkerOf(merge);
        return worker && TryGetTargetInRegion(worker->Pos());
    }
    bool DoesTick(int level) override { return RollChance(_abilityData->TriggerChancePerLevel, level); }

    std::shared_ptr<FriendshipAbilityResult> Gather(const WorkersMergedEvent& merge, int level) override {
        const auto result = std::make_shared<FriendshipAbilityResult>();
        result->IdPos = WorkerOf(merge)->Pos();
        result->WorldPosition = result->IdPos.ToVec3XZ();
        const double seconds = _abilityData->DamageDurationPerLevel.GetValues(level);
        result->Targets.emplace_back(*TryGetTargetInRegion(result->IdPos),
                                     seconds * _effects->DpsAtLevel(merge.upgradedWorkerLevelIndex));
        return result;
    }
    void Resolve(FriendshipAbilityResult& result) override { _effects->ApplyDamage(result.Targets, Name()); }

    const WorkerInstanceBase* WorkerOf(const WorkersMergedEvent& merge) const {
        return _crew->TryGetMember(merge.upgradedWorkerId, merge.upgradedWorkerType);
    }
    const ObstacleInstance* TryGetTargetInRegion(GridVector cell) const {
        const auto targets = _search->Find({.From = cell, .In = TargetQuery::Sections::Own, .NeedsHealth = false});
        return targets.empty() ? nullptr : targets.front();
    }

    Inject<AbilityEffects> _effects;
    Inject<Crew> _crew;
    Inject<ObstacleSearch> _search;
};
}  // namespace

CONTENT(FriendshipAbility, BASE(BaseAbility), TriggerChancePerLevel, DamageDurationPerLevel)
CONTENT(FriendshipProcessor)
