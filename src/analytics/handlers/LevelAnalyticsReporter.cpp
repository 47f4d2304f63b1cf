#include "analytics/handlers/LevelAnalyticsReporter.h"

#include <algorithm>

#include "abilities/api/AbilityMessages.h"
#include "abilities/api/AbilityResult.h"
#include "analytics/api/DerizurodoruAnalyticEvent.h"
#include "analytics/api/MagicWumbleActiveEvent.h"
#include "analytics/api/SpawnAnalyticEvent.h"
#include "analytics/api/StageAnalyticEvent.h"
#include "analytics/parameters/AnalyticText.h"
#include "analytics/parameters/NodeParameters.h"
#include "app/api/GameModeMessages.h"
#include "core/config/GlobalElementRegister.h"
#include "core/time/ITimeService.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"

LevelAnalyticsReporter::LevelAnalyticsReporter() {
    Report(&LevelAnalyticsReporter::Event_LevelAnalyticEvent);
    Report(&LevelAnalyticsReporter::Event_ObstacleModifiedAnalyticEvent);
    Report(&LevelAnalyticsReporter::Event_DareDiriSetToExplode);
    Report(&LevelAnalyticsReporter::Event_DerizurodoruAnalyticEvent);
    Report(&LevelAnalyticsReporter::Event_MergeWorkersAnalyticEvent);
    Report(&LevelAnalyticsReporter::Event_SpawnAnalyticEvent);
    Report(&LevelAnalyticsReporter::Event_AbilityResolvedEvent);
    Report(&LevelAnalyticsReporter::Event_MagicWumbleActiveEvent);
    Report(&LevelAnalyticsReporter::Event_UpgradedItemAnalyticEvent);
    on([this](const ActiveScopeDisposedEvent&) { _upgradeEventsToBatch.clear(); });
}

static const char* GetStageStatus(StageAnalyticEvent::LevelStatusTypes status) {
    switch (status) {
        case StageAnalyticEvent::Started: return "STARTED";
        case StageAnalyticEvent::Completed: return "COMPLETED";
        case StageAnalyticEvent::ENTERED_INPROGRESS: return "ENTERED_INPROGRESS";
        case StageAnalyticEvent::EXITED_INPROGRESS: return "EXITED_INPROGRESS";
        default: return "INPROGRESS";
    }
}

void LevelAnalyticsReporter::Event_LevelAnalyticEvent(const StageAnalyticEvent& stage) {
    Send("stageEvent", {{"stageStatus", GetStageStatus(stage.LevelStatus)},
                        stageNumber,
                        modifierParameters,
                        stageParameters,
                        stageSummary,
                        playerWallet,
                        Identity,
                        Cohorts,
                        playerProgressionSummary,
                        Parallel,
                        consumableWallet});
}

static Json WorkerParameters(const MovableMarkerInstanceBase& marker, int levelIndex, double damage, Json splash) {
    return JsonObject("name", marker.AnalyticNameIdentifier(), "style", marker.AnalyticStyleIdentifier(), "lv",
                      levelIndex + 1, "spd", FourDecimals(damage), "spl", std::move(splash));
}

static Json GetWorkerAnalytics(const WorkerInstanceBase& worker, int levelsHigher = 0) {
    const int level = worker.LevelIndex() + levelsHigher;
    return WorkerParameters(worker, level, worker.GetDPSForLevel(level),
                            FourDecimals(worker.GetSplashDPSForLevel(level)));
}

Json LevelAnalyticsReporter::GetWorkerAnalyticsForTargetPositions(const std::vector<GridVector>& cells) const {
    Json workers = Json::object();
    if (!_workers || !_pets) return workers;
    for (const WorkerInstanceBase* worker : _workers->GetWorkersTargetingPosition(cells))
        workers.set(format("worker{}", workers.size() + 1), GetWorkerAnalytics(*worker));
    for (const WorkerInstanceBase* pet : _pets->GetWorkersTargetingPosition(cells))
        workers.set("pet", GetWorkerAnalytics(*pet));
    return workers;
}

void LevelAnalyticsReporter::Event_ObstacleModifiedAnalyticEvent(const ObstacleModifiedAnalyticEvent& change) {
    const ObstacleInstance* obstacle = change.ObstacleInstance.get();
    if (!obstacle) return;
    Json workers = GetWorkerAnalyticsForTargetPositions(obstacle->OccupyingGridPositions());
    NodeParameters node(obstacle, _timeService->Now());
    node.rewardValue = change.RewardAmount.value_or(0);
    if (!change.RewardType.empty()) node.rewardType = change.RewardType;
    std::string status = change.ObstacleStatus;
    if (status.empty()) status = workers.size() ? "ASSIGNED" : "UNASSIGNED";
    Send("nodeEvent", {{"nodeStatus", status},
                       {"workerParameters", std::move(workers)},
                       {"nodeParameters", toJson(node)},
                       NodeSurroundings});
}

void LevelAnalyticsReporter::Event_DareDiriSetToExplode(const DareDiriExplosionTargetSet& target) {
    const DareDiriInstance* bomb = _dareDiris ? _dareDiris->TryGetDareDiriWithId(target.DareDiriId) : nullptr;
    const ObstacleInstance* obstacle = _obstacles ? _obstacles->TryGetAtPosition(target.ObstaclePos) : nullptr;
    if (!bomb || !obstacle) return;
    const int level = bomb->LevelIndex();
    Json asWorker = WorkerParameters(*bomb, level, _dareDiris->GetBaseDamageAtLevel(level), nullptr);
    Send("nodeEvent", {{"nodeStatus", bomb->ExplosiveDamage() < obstacle->HealthLeft() ? "ASSIGNED" : "COMPLETE"},
                       {"workerParameters", JsonObject("dareDiri", std::move(asWorker))},
                       {"nodeParameters", toJson(NodeParameters(obstacle, _timeService->Now()))},
                       stageNumber,
                       stageStatus,
                       stageParameters,
                       stageSummary,
                       modifierParameters,
                       saveGameID,
                       playfabID,
                       playerWallet,
                       internalExclusionFlag,
                       Cohorts,
                       consumableWallet});
}

void LevelAnalyticsReporter::Event_DerizurodoruAnalyticEvent(const DerizurodoruAnalyticEvent& blossom) {
    NodeParameters node = NodeParameters::At(blossom.Position, _timeService->Now());
    node.rewardType = enumName(blossom.Stage);
    Send("nodeEvent", {{"nodeParameters", toJson(node)}, NodeSurroundings});
}

// Called before the merge, so the result is described as the target worker one level higher.
void LevelAnalyticsReporter::Event_MergeWorkersAnalyticEvent(const MergeWorkersAnalyticEvent& merge) {
    Json parameters;
    parameters.set("subjectParams", GetWorkerAnalytics(*merge.Subject));
    parameters.set("targetParams", GetWorkerAnalytics(*merge.Target));
    parameters.set("resultParams", GetWorkerAnalytics(*merge.Target, 1));
    Send("mergeEvent", {{"mergeParameters", std::move(parameters)},
                        stageNumber,
                        stageStatus,
                        stageSummary,
                        modifierParameters,
                        Identity,
                        playerWallet,
                        Cohorts,
                        playerProgressionSummary,
                        Parallel,
                        consumableWallet});
}

void LevelAnalyticsReporter::Event_SpawnAnalyticEvent(const SpawnAnalyticEvent& spawn) {
    Send("spawnEvent", {abTestCohortParameters,
                        consumableWallet,
                        playerCohortParameters,
                        playerProgressionSummary,
                        playerWallet,
                        playfabID,
                        saveGameID,
                        {"spawnParameters", toJson(spawn.SpawnParameters)},
                        {"spawnSource", spawn.SpawnSource},
                        stageNumber,
                        stageParameters,
                        stageStatus,
                        stageSummary,
                        deviceSpec});
}

void LevelAnalyticsReporter::Event_AbilityResolvedEvent(const AbilityResolvedEvent& ability) {
    const MagicWumbleActiveParameters parameters{.abilityID = _elements->GetElementName(ability.AbilityId),
                                                 .wumbleID = _elements->GetElementName(ability.HolderId),
                                                 .wumbleStatus = "Passive",
                                                 .abilityData = ability.Result->GetAbilityData()};
    Send("abilityEvent", {{"modifierParameters", toJson(parameters)},
                          abTestCohortParameters,
                          consumableWallet,
                          stageParameters,
                          playerCohortParameters,
                          playerProgressionSummary,
                          playerWallet,
                          playfabID,
                          saveGameID,
                          stageNumber,
                          stageStatus,
                          stageSummary,
                          deviceSpec});
}

void LevelAnalyticsReporter::Event_MagicWumbleActiveEvent(const MagicWumbleActiveEvent& activation) {
    Send("abilityEvent", {{"modifierParameters", toJson(activation.ActiveParameters)}, stageParameters});
}

void LevelAnalyticsReporter::Event_UpgradedItemAnalyticEvent(const UpgradedItemAnalyticEvent& upgrade) {
    constexpr double cooldownSeconds = 5;
    const std::string key = OfCampaign(upgrade.ObjectID);
    for (BatchedUpgradeEvents& batch : _upgradeEventsToBatch) {
        if (batch.Upgrade.ObjectID != key) continue;
        for (const auto& [currency, cost] : upgrade.UpgCost) batch.Upgrade.UpgCost[currency] += cost;
        batch.Upgrade.UpgEndLv = upgrade.UpgEndLv;
        batch.RemainingCooldownTime = cooldownSeconds;
        return;
    }
    _upgradeEventsToBatch.push_back({upgrade, cooldownSeconds});
    _upgradeEventsToBatch.back().Upgrade.ObjectID = key;
}

void LevelAnalyticsReporter::Tick() {
    for (BatchedUpgradeEvents& batch : _upgradeEventsToBatch) {
        batch.RemainingCooldownTime -= Game::current().frameTime();
        if (batch.RemainingCooldownTime > 0 || !_incomeGenerators || !_sink->IsAbleToSendAnalytics()) continue;
        Guarded("upgradeEvent", [&] { SendUpgrade(batch.Upgrade); });
    }
    std::erase_if(_upgradeEventsToBatch, [](const auto& batch) { return batch.RemainingCooldownTime <= 0; });
}

void LevelAnalyticsReporter::SendUpgrade(const UpgradedItemAnalyticEvent& upgrade) const {
    Json costs = Json::object();
    for (const auto& [currency, cost] : upgrade.UpgCost)
        costs.set(currency, EqualsIgnoringCase(currency, "Gold") ? Json(ToScientificNotation(cost)) : Json(cost));
    Json parameters = JsonObject("objectID", upgrade.ObjectID, "objectName", upgrade.ObjectName, "upgCostTotal",
                                 std::move(costs), "upgStartLv", upgrade.UpgStartLv, "upgEndLv", upgrade.UpgEndLv,
                                 "objectType", upgrade.ObjectType, "objectRarity", upgrade.ObjectRarity, "objectSource",
                                 upgrade.ObjectSource, "SpecialTags", toJson(upgrade.SpecialTags));
    Send("upgradeEvent", {{"transactionMethod", "SINK"},
                          {"upgradeParameters", std::move(parameters)},
                          playerWallet,
                          stageNumber,
                          stageStatus,
                          stageSummary,
                          modifierParameters,
                          Identity,
                          Cohorts,
                          playerProgressionSummary,
                          Parallel,
                          consumableWallet,
                          stageParameters});
}
