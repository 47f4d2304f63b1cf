#pragma once
#include "analytics/api/UpgradedItemAnalyticEvent.h"
#include "analytics/handlers/AnalyticsReporter.h"

class DareDirisFactory;
class ObstacleFactory;
class PetWumbleFactory;
class WorkerFactory;

// Reports gameplay in a level. Upgrades of the same object in quick succession are batched into one event, which is
// sent a few seconds after the last upgrade. Batches still pending when the level ends are dropped.
class LevelAnalyticsReporter : public AnalyticsReporter, public Tickable {
public:
    LevelAnalyticsReporter();
    void Tick() override;

private:
    struct BatchedUpgradeEvents {
        UpgradedItemAnalyticEvent Upgrade;  // the batch as a single upgrade, with the total cost
        double RemainingCooldownTime = 0;
    };

    void Event_LevelAnalyticEvent(const struct StageAnalyticEvent& stage);
    void Event_ObstacleModifiedAnalyticEvent(const struct ObstacleModifiedAnalyticEvent& change);
    void Event_DareDiriSetToExplode(const struct DareDiriExplosionTargetSet& target);
    void Event_DerizurodoruAnalyticEvent(const struct DerizurodoruAnalyticEvent& blossom);
    void Event_MergeWorkersAnalyticEvent(const struct MergeWorkersAnalyticEvent& merge);
    void Event_SpawnAnalyticEvent(const struct SpawnAnalyticEvent& spawn);
    void Event_AbilityResolvedEvent(const struct AbilityResolvedEvent& ability);
    void Event_MagicWumbleActiveEvent(const struct MagicWumbleActiveEvent& activation);
    void Event_UpgradedItemAnalyticEvent(const UpgradedItemAnalyticEvent& upgrade);
    void SendUpgrade(const UpgradedItemAnalyticEvent& upgrade) const;
    Json GetWorkerAnalyticsForTargetPositions(const std::vector<struct GridVector>& cells) const;

    InjectFromLevel<IncomeGeneratorFactory> _incomeGenerators;
    InjectFromLevel<ObstacleFactory> _obstacles;
    InjectFromLevel<WorkerFactory> _workers;
    InjectFromLevel<PetWumbleFactory> _pets;
    InjectFromLevel<DareDirisFactory> _dareDiris;
    std::vector<BatchedUpgradeEvents> _upgradeEventsToBatch;
};
