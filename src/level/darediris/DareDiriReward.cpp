// The reward kind for dare diris (bombs). The bomb gets the level of the highest-level worker.
#include "level/api/DareDiriMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/rewards/HeldMarker.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"

namespace {
struct RewardDareDiri : RewardOfKind<RewardTypes::DareDiri> {
    Json GetRewardAnalytics(int) const override { return RewardReport({{"id", "DareDiriReward"}}); }
};
struct DareDiriRewardResults : RewardResults {
    GridVector Pos;
    int LevelIndex = 0;
};

class DareDiriKind : public GrantableRewardKind<RewardDareDiri, DareDiriRewardResults> {
    bool NeedsLevel() const override { return true; }
    void Prepare(DareDiriRewardResults& results, const RewardDareDiri&, const RewardSourcePosition& origin,
                 Scope& scope) const override {
        results.Pos = origin.gridVector;
        results.LevelIndex = scope.get<WorkerMergeResolutionHandler>().GetHighestActiveWorkerLevelIndex();
    }
    void Give(DareDiriRewardResults& results, const RewardDareDiri&, const RewardGrantOptions& grant,
              Scope&) const override {
        publish(GiveDareDiriEvent{.Level = results.LevelIndex, .BoxType = grant.boxType, .SpawnPos = results.Pos});
    }
    void Release(const DareDiriRewardResults& results, const RewardDareDiri&, Scope& scope) const override {
        RevealMarker(scope.get<DareDirisFactory>().TryGetDareDiriAtPosition(results.Pos), scope);
    }
};
const DareDiriKind dareDiriKind;
}  // namespace
