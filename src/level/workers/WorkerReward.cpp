// A free worker, some levels above or below bought ones.
#include <algorithm>

#include "core/util/Random.h"
#include "level/api/WorkerMessages.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/rewards/HeldMarker.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"

static constexpr int CATCH_UP_LEVELS = 3;  // a lone worker that is further behind always gets a partner

Json RewardWorker::GetRewardAnalytics(int) const { return RewardReport({{"id", "RewardWorker"}}); }

Json WorkerRewardResults::GetRewardAnalytics(int) const {
    return RewardReport({{"id", "Worker"}, {"Level", format("{}", WorkerLevelIndex + 1)}});
}

int RewardWorker::InternalComputeDifference(const RewardData& sameKind) const {
    return Distance(WorkerModifier, RewardAs<RewardWorker>(&sameKind)->WorkerModifier);
}

namespace {
int LevelOf(const RewardWorker& reward, Scope& scope) {
    const auto& workers = scope.get<WorkerFactory>();
    const int spawnerLevel = workers.CurrentSpawnerLevelIndex();
    const int level = std::max(0, spawnerLevel + reward.WorkerModifier);
    if (!reward.UseCatchupRule) return level;

    const int lowest = scope.get<WorkerMergeResolutionHandler>().GetLowestActiveWorkerLevelIndex();
    const auto& pets = scope.get<PetWumbleFactory>();
    const bool petIsThere = pets.IsPetWumbleActive() && pets.GetLowestActiveWorkerLevelIndex() == lowest;
    const bool isAlone = workers.GetTotalActiveWorkersAtIndex(lowest) + petIsThere == 1;
    if (!isAlone) return level;
    if (lowest < spawnerLevel - CATCH_UP_LEVELS) return lowest;
    return lowest < level && GameRandom->NextInt(2) == 1 ? lowest : level;
}

class WorkerKind : public RewardKindOf<RewardWorker, WorkerRewardResults> {
    bool NeedsLevel() const override { return true; }
    void Prepare(WorkerRewardResults& results, const RewardWorker& reward, const RewardOrigin& origin,
                 Scope& scope) const override {
        results.SpawnPos = origin.gridVector;
        results.WorkerLevelIndex = LevelOf(reward, scope);
    }
    void Give(WorkerRewardResults& results, const RewardWorker&, const RewardGrant& grant,
              Scope& scope) const override {
        auto& workers = scope.get<WorkerFactory>();
        results.WorkerID = workers.GetNextFreeId();
        publish(GiveFreeWorkerEvent{.NewWorkerID = results.WorkerID,
                                    .Level = results.WorkerLevelIndex,
                                    .BoxType = grant.boxType,
                                    .SpawnPos = results.SpawnPos});
        const WorkerInstanceBase* worker = workers.TryGetWorkerWithId(results.WorkerID);
        if (grant.holdReward && worker && worker->Model()) worker->Model()->object().setActive(false);
    }
    void Release(const WorkerRewardResults& results, const RewardWorker&, Scope& scope) const override {
        RevealMarker(scope.get<WorkerFactory>().TryGetWorkerWithId(results.WorkerID), scope);
    }
    SavedRewardValues SavedValues(RewardWorker& reward) const override { return {{"Amount", reward.WorkerModifier}}; }
};
const WorkerKind workerKind;
}  // namespace
