#pragma once
#include "engine/base/task.h"
#include "rewards/granting/RewardGrantingService.h"

class DareDirisFactory;
class IIncomeGeneratorInfoProvider;
class MovableMarkerInstanceBase;
class PetWumbleFactory;
class WorkerFactory;
class WorkerMergeResolutionHandler;

// The granting of a level. It adds the rewards that need one: workers, seconds of income, dare diris and Vize Dozid.
class MiningRewardGrantingService : public RewardGrantingService {
public:
    using RewardGrantingService::GetRewardResults;
    RewardResultsList GetRewardResults(std::shared_ptr<const RewardData> reward, GridVector gridVector = {},
                                       Vec3 pos = {}, bool allowScaling = false) override;
    void PublishReward(RewardResults& results, const RewardGrant& grant = {}) override;
    void ReleaseRewardResults(const RewardResults& results) override;

private:
    int GetWorkerLevel(const RewardWorker& reward) const;
    void PublishWorkerReward(WorkerRewardResults& results, const RewardGrant& grant);
    void Reveal(MovableMarkerInstanceBase* marker);
    Task<> SpawnWorkerSpawnedParticle(Vec3 position);

    Inject<Scope> _scope;
    Inject<WorkerFactory> _workerFactory;
    Inject<PetWumbleFactory> _petWumbleFactory;
    Inject<WorkerMergeResolutionHandler> _allWorkers;
    Inject<DareDirisFactory> _dareDirisFactory;
    Inject<IIncomeGeneratorInfoProvider> _incomeGenerators;
};
