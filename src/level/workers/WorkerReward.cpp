// The reward that grants a free worker. The worker's level is based on that of newly bought workers.
#include <algorithm>

#include "core/application/ServiceUtilities.h"
#include "core/util/Random.h"
#include "level/api/WorkerMessages.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/rewards/HeldMarker.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"

Json RewardWorker::GetRewardAnalytics(int) const { return RewardReport({{"id", "RewardWorker"}}); }

Json WorkerRewardResults::GetRewardAnalytics(int) const {
    return RewardReport({{"id", "Worker"}, {"Level", format("{}", WorkerLevelIndex + 1)}});
}

int RewardWorker::InternalComputeDifference(const RewardData& sameKind) const {
    return Distance(WorkerModifier, RewardAs<RewardWorker>(&sameKind)->WorkerModifier);
}

namespace {
int LevelOf(const RewardWorker& reward, Scope& scope) {
    const int level = std::max(0, scope.get<WorkerFactory>().CurrentSpawnerLevelIndex() + reward.WorkerModifier);
    const auto& merging = scope.get<WorkerMergeResolutionHandler>();
    const std::optional<int> lone = reward.UseCatchupRule ? merging.LoneLowestLevelIndex() : std::nullopt;
    if (!lone) return level;
    if (merging.IsLeftBehind(*lone)) return *lone;
    return *lone < level && GameRandom->NextInt(2) == 1 ? *lone : level;
}

class WorkerKind : public GrantableRewardKind<RewardWorker, WorkerRewardResults> {
    bool NeedsLevel() const override { return true; }
    void Prepare(WorkerRewardResults& results, const RewardWorker& reward, const RewardSourcePosition& origin,
                 Scope& scope) const override {
        results.SpawnPos = origin.gridVector;
        results.WorkerLevelIndex = LevelOf(reward, scope);
    }
    void Give(WorkerRewardResults& results, const RewardWorker&, const RewardGrantOptions& grant,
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
    LocID Title(const RewardWorker&, std::string_view) const override { return LocID("Box_Worker_abcwljx"); }
    SavedRewardFields SavedValues(RewardWorker& reward) const override {
        SavedRewardField levels("Amount", reward.WorkerModifier);
        levels.MayBeNegative = true;
        return {levels};
    }
    std::string Printout(const RewardWorker& reward) const override {
        const int bought = ServiceUtilities::GetServiceItem<WorkerFactory>().CurrentSpawnerLevelIndex();
        return format(
            "- Standard Worker Wumble:\n\t- x1 Wumble at {} Levels above current Purchase Level\n"
            "\t- Wumble Level will be Level {} at purchase\n\t- Use the Catchup Rule?: {}",
            reward.WorkerModifier, bought + reward.WorkerModifier + 1, reward.UseCatchupRule ? "True" : "False");
    }
};
const WorkerKind workerKind;
}  // namespace
