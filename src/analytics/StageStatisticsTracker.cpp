#include "analytics/StageStatisticsTracker.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

#include "analytics/api/LTEAnalyticsUpdatedEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/time/ITimeService.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/WorkerMessages.h"

// Adds `amount` to `total`. The total stays finite, because a save cannot store infinity or NaN.
static void AddToTotal(double& total, double amount) {
    if (!std::isnan(amount)) total = std::clamp(total + amount, -DBL_MAX, DBL_MAX);
}

template <class Message>
void StageStatisticsTracker::Count(void (*count)(const Message&, AnalyticsSaveDataStruct&)) {
    on([this, count](const Message& message) {
        if (AnalyticsSaveDataStruct* record = Record()) count(message, *record);
    });
}

StageStatisticsTracker::StageStatisticsTracker() {
    Count<PurchaseWorkerEvent>([](const auto& purchase, auto& record) {
        ++record.AnalyticsTrackForStage.workers.spawned;
        AddToTotal(record.AnalyticsTrackForStage.workers.goldUsed, purchase.CostForPurchase);
    });
    Count<WorkerReleasedFromPlayerTouchEvent>(
        [](const auto& drop, auto& record) { record.AnalyticsTrackForStage.workers.mergeEvents += drop.WillBeMerged; });
    Count<DareDiriSpawnedEvent>([](const auto&, auto& record) { ++record.AnalyticsTrackForStage.dareDiris.spawned; });
    Count<DareDiriReleasedFromPlayerTouchEvent>([](const auto& drop, auto& record) {
        record.AnalyticsTrackForStage.dareDiris.mergeEvents += drop.WillBeMerged;
    });
    Count<DareDiriExplosionTargetSet>(
        [](const auto&, auto& record) { ++record.AnalyticsTrackForStage.dareDiris.used; });
    Count<IncomeGeneratorUpgradedEvent>([](const auto& upgrade, auto& record) {
        AddToTotal(record.AnalyticsTrackForStage.factories.goldUsed, upgrade.upgradeCost);
    });
    Count<GrantCurrencyEvent>([](const auto& grant, auto& record) {
        using enum CollectionMethodTypes;
        StageAnalyticsTracking& stage = record.AnalyticsTrackForStage;
        if (grant.CollectionMethod == FromBuilding_Automated || grant.CollectionMethod == FromBuilding_Manual)
            AddToTotal(stage.factories.goldEarned, grant.Amount);
        AddToTotal(stage.totalClaimed[grant.Type], grant.Amount);
        AddToTotal(stage.totalGenerated[grant.Type], grant.Amount);
    });
    Count<WorkerSpawnedEvent>([](const auto& worker, auto& record) {
        if (!worker.Despawning) record.WorkerProgression.TrySetMaxLevel(worker.WorkerType, worker.WorkerLevel);
    });
    on([this](const LevelStartedEvent& start) {
        if (auto* record = Record())
            record->RollingStartAnalyticsTracking.TryUpdate(start.levelId, _timeService->NowTicks());
    });
    on(&StageStatisticsTracker::UpdateLTEAnalyticsData);
}

AnalyticsSaveDataStruct* StageStatisticsTracker::Record() const {
    return _playerDataService->Section<AnalyticsSaveDataStruct>().get();
}

void StageStatisticsTracker::UpdateLTEAnalyticsData(const LTEAnalyticsUpdatedEvent& update) {
    const auto record = _playerDataService->MainSection<AnalyticsSaveDataStruct>();
    if (!record) return;
    LTEAnalyticsTrackingStruct& events = record->lteAnalyticsTracking;
    update.Entered ? events.UpdateLastEventEntered(update.DateTime) : events.UpdateLastEventSeen(update.DateTime);
}
