// Shard Smash: a broken obstacle has a chance to leave a pile of shards. When the player sets the pile off, the shards
// hit the frontmost obstacles.

#include <algorithm>

#include "abilities/api/AbilityMessages.h"
#include "abilities/api/IAbilityService.h"
#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "abilities/framework/ObstacleSearch.h"
#include "abilities/framework/TappableGroundEffectListener.h"
#include "core/save/SaveMessages.h"
#include "engine/base/log.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/obstacles/ObstacleFactory.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/input/InputService.h"

namespace {
struct ShardSmashAbility : BaseAbility {
    ValuesPerLevel TriggerChancePerLevel;  // chance that a broken obstacle leaves a pile (0…1)
    ValuesPerLevel ShardCountPerLevel;
    ValuesPerLevel DamageSecondsPerLevel;  // damage of each shard, as a multiple of the strongest worker's DPS
    int SupportedObstacleRewardsMask = -1;
    bool RestrictToCurrentPlayArea = true;
    int SystemPriority = 75;
    AssetReference VisualModelAddress;

    std::string GetScalableDisplayValue(int level) const override {
        return DurationAtLevel(DamageSecondsPerLevel, level, ScaledStatDisplayFormat);
    }
};

// Has one target per shard, or none if there are no obstacles to hit.
struct ShardSmashAbilityResult : DamageTargetsResult {
    GridVector GridPos;

    Json GetAbilityData() const override {
        Json data = Json::object();
        data.set("GridPos", toJson(GridPos));
        data.set("Targets", TargetsData());
        data.set("TargetCount", TargetCount());
        return data;
    }
};

bool HasShardsAtPoint(const ShardSmashLevelData& record, GridVector cell) {
    return std::ranges::count(record.ShardSmashInstances, cell, &ShardSmashInstanceData::Pos) > 0;
}

class ShardSmashProcessor : public TypedAbilityProcessor<ShardSmashAbility, ShardSmashAbilityResult,
                                                         TriggerShardSmashEvent, ShardSmashLevelData> {
    bool CanActivateOn(const TriggerShardSmashEvent& smash, int) override {
        return HasShardsAtPoint(*_levelData, smash.IdPos);
    }

    std::shared_ptr<ShardSmashAbilityResult> Gather(const TriggerShardSmashEvent& smash, int) override {
        const std::vector<double> shards = TakeShards(smash.IdPos);
        if (shards.empty()) {
            logError(
                "[{}] Tried to determine results for ShardSmashAbility but no shard instances could be found at {}",
                Name(), smash.IdPos.ToString());
            return nullptr;
        }
        const auto result = std::make_shared<ShardSmashAbilityResult>();
        result->GridPos = smash.IdPos;
        result->WorldPosition = smash.IdPos.ToVec3XZ();
        const std::vector<ObstacleInstance*> targets = GetPossibleTargets(smash.IdPos);
        if (targets.empty()) {
            logInfo(
                "[ShardSmashProcessor] Tried to run determine results for ShardSmashAbility but there are no "
                "obstacles in the current area to target");
            return result;
        }
        for (size_t i = 0; i < shards.size(); ++i)
            result->Targets.emplace_back(*targets[i % targets.size()], shards[i]);
        run(TakeTheTouch());
        return result;
    }

    void Resolve(ShardSmashAbilityResult& result) override {
        _effects->ApplyDamage(result.Targets, Name());
        publish(RefreshLevelObjectEvent{result.GridPos});
    }

    // Blocks input for one frame, so that the touch that set off the shards does nothing else.
    Task<> TakeTheTouch() {
        const TempBlockInput block;
        co_await nextFrame();
    }

    // Removes all piles on a cell. Returns the damage of each shard, starting with the newest pile.
    std::vector<double> TakeShards(GridVector cell) {
        std::vector<ShardSmashInstanceData>& piles = _levelData->ShardSmashInstances;
        std::vector<double> shards;
        for (const ShardSmashInstanceData& pile : piles) {
            if (pile.Pos == cell && pile.Count > 0) shards.insert(shards.begin(), size_t(pile.Count), pile.Damage);
        }
        std::erase_if(piles, [cell](const ShardSmashInstanceData& pile) { return pile.Pos == cell; });
        return shards;
    }
    std::vector<ObstacleInstance*> GetPossibleTargets(GridVector cell) const {
        using enum TargetQuery::Reach;
        return _search->Find(
            {.From = cell, .Reached = _abilityData->RestrictToCurrentPlayArea ? FromWorkersInPlayArea : FromWorkers});
    }

    Inject<AbilityEffects> _effects;
    Inject<ObstacleSearch> _search;
};

// Creates and shows the piles of shards that broken obstacles leave.
class ShardSmashPersistentListener : public TappableGroundEffectListener<ShardSmashAbility, ShardSmashLevelData> {
public:
    ShardSmashPersistentListener() {
        on(&ShardSmashPersistentListener::OnObstacleDestroyed);
        on(&ShardSmashPersistentListener::MovePiles);
    }

private:
    bool IsReadyAt(GridVector cell) const override {
        return std::ranges::any_of(_abilitySaveData,
                                   [cell](const auto& entry) { return HasShardsAtPoint(*entry.second, cell); });
    }
    void SetOff(GridVector cell) override { publish(TriggerShardSmashEvent{cell}); }

    // When a level loads, the objects on the ground create their models before the piles are known. Refresh the
    // objects, so that the piles appear.
    void OnAbilitySaveDataUpdate() override {
        for (const auto& [instanceId, record] : _abilitySaveData) {
            for (const ShardSmashInstanceData& pile : record->ShardSmashInstances)
                publish(RefreshLevelObjectEvent{pile.Pos});
        }
    }

    void OnObstacleDestroyed(const ObstacleDestroyedEvent& broken) {
        if (broken.IsLoad || _abilitySaveData.empty() || !CanLeaveShards(broken)) return;
        const double dps = _effects->DpsOfStrongestWorker();
        if (dps <= 0 || !IsAnythingLeftInSection(broken.idPos)) return;
        bool hasLeftAny = false;
        for (const auto& [instanceId, record] : _abilitySaveData) {
            const std::optional<int> level = _abilityService->TryGetHolderLevel(HolderOfInstance(instanceId));
            if (!level) continue;
            if (!_abilityDataContainer->HasForcedTrigger(instanceId) &&
                !RollChance(_abilityData->TriggerChancePerLevel, *level))
                continue;
            _abilityDataContainer->SetForcedTrigger(instanceId, false);
            record->ShardSmashInstances.push_back(
                {.Pos = broken.idPos,
                 .Count = CountAtLevel(_abilityData->ShardCountPerLevel, *level),
                 .Damage = dps * _abilityData->DamageSecondsPerLevel.GetValues(*level)});
            hasLeftAny = true;
        }
        if (!hasLeftAny) return;
        publish(SaveGameEvent{.Source = "ShardSmashAbility"});
        publish(RefreshLevelObjectEvent{broken.idPos});
    }

    bool CanLeaveShards(const ObstacleDestroyedEvent& broken) const {
        if (broken.occupyingPositions.size() != 1 || IsClaimedByAnybody(broken.idPos)) return false;
        const ObstacleInstance* obstacle = _obstacles->TryGetAtPositionIncludingDestroyedObstacles(broken.idPos);
        if (!obstacle) {
            logError(
                "[ShardSmashPersistentListener] Unable to find an obstacle instance with the ID Pos {} for processing",
                broken.idPos.ToString());
            return false;
        }
        return MaskHolds(_abilityData->SupportedObstacleRewardsMask, obstacle->RewardType);
    }
    bool IsAnythingLeftInSection(GridVector cell) const {
        return !_search
                    ->Find({.From = cell,
                            .In = TargetQuery::Sections::Own,
                            .Reached = TargetQuery::Reach::Any,
                            .Ordered = TargetQuery::Order::AsListed})
                    .empty();
    }

    void MovePiles(const GenericSwapTilesEvent& swap) {
        for (const auto& [instanceId, record] : _abilitySaveData) {
            if (!_abilityService->TryGetHolderLevel(HolderOfInstance(instanceId))) continue;
            for (ShardSmashInstanceData& pile : record->ShardSmashInstances) {
                if (pile.Pos == swap.Source) pile.Pos = swap.Target;
            }
        }
    }

    Inject<IAbilityService> _abilityService;
    Inject<AbilityEffects> _effects;
    Inject<ObstacleSearch> _search;
    Inject<ObstacleFactory> _obstacles;
};
}  // namespace

CONTENT(ShardSmashAbility, BASE(BaseAbility), TriggerChancePerLevel, ShardCountPerLevel, DamageSecondsPerLevel,
        SupportedObstacleRewardsMask, RestrictToCurrentPlayArea, SystemPriority, VisualModelAddress)
CONTENT(ShardSmashProcessor)
CONTENT(ShardSmashPersistentListener)
