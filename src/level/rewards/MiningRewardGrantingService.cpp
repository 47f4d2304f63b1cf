#include "level/rewards/MiningRewardGrantingService.h"

#include <algorithm>

#include "ads/api/VizeDozidMessages.h"
#include "core/config/ConfigService.h"
#include "core/util/Random.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxSettings.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/assets/AddressableFactory.h"

static constexpr int CATCH_UP_LEVELS = 3;  // a lone worker that is further behind always gets a partner
static constexpr double SPAWN_EFFECT_SECONDS = 2;

RewardResultsList MiningRewardGrantingService::GetRewardResults(std::shared_ptr<const RewardData> reward,
                                                                GridVector gridVector, Vec3 pos, bool allowScaling) {
    if (const auto* worker = dynamic_cast<const RewardWorker*>(reward.get())) {
        const auto results = MakeResults<WorkerRewardResults>(reward);
        results->SpawnPos = gridVector;
        results->WorkerLevelIndex = GetWorkerLevel(*worker);
        return {results};
    }
    if (const auto* income = dynamic_cast<const RewardCurrencyInSeconds*>(reward.get())) {
        const auto results = MakeResults<CurrencyRewardInSecondsResults>(reward);
        results->GoldEarned = _incomeGenerators->CurrentTotalIncomePerSecond() * income->SecondsOfIncome;
        PlaceFlight(*results, gridVector, pos);
        return {results};
    }
    if (dynamic_cast<const RewardDareDiri*>(reward.get())) {
        const auto results = MakeResults<DareDiriRewardResults>(reward);
        results->Pos = gridVector;
        results->LevelIndex = _allWorkers->GetHighestActiveWorkerLevelIndex();
        return {results};
    }
    if (dynamic_cast<const RewardVizeDozid*>(reward.get())) return {MakeResults<RewardVizeDozidResults>(reward)};
    if (dynamic_cast<const RewardLeaderboard*>(reward.get())) return {MakeResults<LeaderboardRewardResults>(reward)};
    return RewardGrantingService::GetRewardResults(reward, gridVector, pos, allowScaling);
}

int MiningRewardGrantingService::GetWorkerLevel(const RewardWorker& reward) const {
    const int spawnerLevel = _workerFactory->CurrentSpawnerLevelIndex();
    const int level = std::max(0, spawnerLevel + reward.WorkerModifier);
    if (!reward.UseCatchupRule) return level;

    const int lowest = _allWorkers->GetLowestActiveWorkerLevelIndex();
    const bool petIsThere =
        _petWumbleFactory->IsPetWumbleActive() && _petWumbleFactory->GetLowestActiveWorkerLevelIndex() == lowest;
    const bool isAlone = _workerFactory->GetTotalActiveWorkersAtIndex(lowest) + petIsThere == 1;
    if (!isAlone) return level;
    if (lowest < spawnerLevel - CATCH_UP_LEVELS) return lowest;
    return lowest < level && GameRandom->NextInt(2) == 1 ? lowest : level;
}

void MiningRewardGrantingService::PublishReward(RewardResults& results, const RewardGrant& grant) {
    if (!results.RewardGiven) return RewardGrantingService::PublishReward(results, grant);
    if (auto* worker = dynamic_cast<WorkerRewardResults*>(&results)) {
        PublishWorkerReward(*worker, grant);
    } else if (const auto* income = dynamic_cast<CurrencyRewardInSecondsResults*>(&results)) {
        // Gold belongs to this level, whatever else goes to the main campaign.
        GrantCurrency(CurrencyTypes::Gold, income->GoldEarned, *income,
                      {.holdReward = grant.holdReward, .ignoreVisuals = grant.ignoreVisuals});
    } else if (const auto* bomb = dynamic_cast<DareDiriRewardResults*>(&results)) {
        publish(GiveDareDiriEvent{.Level = bomb->LevelIndex, .BoxType = grant.boxType, .SpawnPos = bomb->Pos});
    } else if (const auto* boost = dynamic_cast<const RewardVizeDozid*>(results.RewardGiven.get())) {
        publish(GrantVizeDozidEvent{.MinsToGrant = boost->MinsToReward, .ForceMainGame = grant.forceMainGame});
    } else {
        RewardGrantingService::PublishReward(results, grant);
    }
    RequestSave(results.RewardGiven->RewardType());
}

void MiningRewardGrantingService::PublishWorkerReward(WorkerRewardResults& results, const RewardGrant& grant) {
    results.WorkerID = _workerFactory->GetNextFreeId();
    publish(GiveFreeWorkerEvent{.NewWorkerID = results.WorkerID,
                                .Level = results.WorkerLevelIndex,
                                .BoxType = grant.boxType,
                                .SpawnPos = results.SpawnPos});
    const WorkerInstanceBase* worker = _workerFactory->TryGetWorkerWithId(results.WorkerID);
    if (grant.holdReward && worker && worker->Model()) worker->Model()->object().setActive(false);
}

void MiningRewardGrantingService::ReleaseRewardResults(const RewardResults& results) {
    if (const auto* worker = dynamic_cast<const WorkerRewardResults*>(&results))
        Reveal(_workerFactory->TryGetWorkerWithId(worker->WorkerID));
    else if (const auto* bomb = dynamic_cast<const DareDiriRewardResults*>(&results))
        Reveal(_dareDirisFactory->TryGetDareDiriAtPosition(bomb->Pos));
    else if (const auto* income = dynamic_cast<const CurrencyRewardInSecondsResults*>(&results))
        ReleaseCurrency(CurrencyTypes::Gold, income->GoldEarned, *income);
    else
        RewardGrantingService::ReleaseRewardResults(results);
}

// Workers and dare diris call their entrance by the same name.
void MiningRewardGrantingService::Reveal(MovableMarkerInstanceBase* marker) {
    if (!marker) return;
    run(SpawnWorkerSpawnedParticle(marker->Pos().ToVec3XZ()));
    if (MovableMarkerModelBase* model = marker->Model()) {
        model->object().setActive(true);
        model->TriggerAnimation(WorkerAnimationParameters::SPAWN);
    }
}

Task<> MiningRewardGrantingService::SpawnWorkerSpawnedParticle(Vec3 position) {
    const AssetReference& effect = _scope->get<ConfigService>().GetGlobalConfig<BoxSettings>().BoxOpenParticle;
    const Ref<DynamicMonoManager> puff = AddressableFactory::GetPooledAsset(effect.Address, *_scope, nullptr, position);
    co_await seconds(SPAWN_EFFECT_SECONDS);
    if (puff) AddressableFactory::ReturnPooledAsset(puff.get());
}
