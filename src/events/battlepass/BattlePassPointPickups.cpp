#include "events/battlepass/BattlePassPointPickups.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/PickupData.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/BattlePassService.h"
#include "level/api/LevelMessages.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleController.h"
#include "level/pickups/LevelCurrencyFactory.h"

static bool HoldsPoints(const Saved<SpawnedLevelCurrencyData>& pickup) {
    return pickup->CurrencyType == CurrencyTypes::BattlePassPoints;
}

BattlePassPointPickups::BattlePassPointPickups() {
    on(&BattlePassPointPickups::DivideOfflineWork);
    on(&BattlePassPointPickups::ObstacleDamaged);
    on(&BattlePassPointPickups::RequestDefaultLevelCurrencyVisualsEvent);
    on([this](const LevelLoadedEvent&) {
        if (_pass->BattlePassState() == BattlePassStates::NoMoreEvents) CleanupLevelCurrency();
    });
    on(_pass->OnSeasonOver, &BattlePassPointPickups::CollectLevelCurrency);
}

// Offline work is simulated in steps. Ends a step where a season starts or ends, because only damage during a season
// earns points.
void BattlePassPointPickups::DivideOfflineWork(const OfflineWorkStepEvent& step) {
    if (_pass->BattlePassState() != BattlePassStates::Active) return;
    const BattlePassSaveData& season = _pass->SaveData();
    for (const int64_t ticks : {season.SeasonBefore.BattlePassEndDateTimestamp, season.BattlePassScheduleStartTimeStamp,
                                season.BattlePassEndDateTimestamp}) {
        if (step.From < DateTime(ticks)) step.Until = std::min(step.Until, DateTime(ticks));
    }
}

// Awards points for each health threshold that the damage has crossed.
void BattlePassPointPickups::ObstacleDamaged(const ObstacleDamagedEvent& damage) {
    const DateTime moment = _work->TimeOfWork();
    const bool isLate = !_pass->HasRunAt(moment);
    if (isLate && !_pass->HasSeasonBeforeRunAt(moment)) return;
    const double before = damage.HealthStart / damage.MaxHealth, after = damage.HealthEnd / damage.MaxHealth;
    float sum = 0;
    for (const BattlePassPointThreshold& threshold : _pass->Theme().CurrencyThresholds) {
        if (before > threshold.thresholdAmount && threshold.thresholdAmount >= after)
            sum += float(threshold.obstacleLevelPointValues->GetValues(damage.LevelIndex));
    }
    if (sum == 0) return;

    const auto& gain = _configService->NeedDynamicConfig<BattlePassLTESettings>();
    const float town = float(gain.TownPointGainMultiplier->GetValues(_campaignProgress->CurrentLevelIndex()));
    const float step = _pass->Settings().PointsRoundedTo;
    const float points = std::ceil(sum * gain.LTEPointGainMultiplier * town / step) * step;
    if (points <= 0) return;
    if (!isLate) return DropPoints(points, damage.idPos);
    _pass->SaveData().SeasonBefore.PointsKept += points;
    if (!std::exchange(_pass->SaveData().HasLatePoints, true)) publish(BattlePassUpdatedEvent());
}

void BattlePassPointPickups::DropPoints(double points, GridVector near) {
    const std::optional<GridVector> cell = _gridStateInfoProvider->TryGetNearestAvailableSpawnLocation(near, {}, true);
    if (!cell && std::ranges::none_of(_levelCurrencyFactory->Data().LevelCurrencyDataList, HoldsPoints))
        return publish(
            GrantCurrencyEvent{.Type = CurrencyTypes::BattlePassPoints, .Amount = points, .Pos = near.ToVec3XZ()});
    publish(SpawnLevelCurrencyEvent{.CurrencyType = CurrencyTypes::BattlePassPoints,
                                    .Amount = points,
                                    .Pos = cell.value_or(near),
                                    .MaxTypeSpawns = _pass->Settings().MostPointPickups,
                                    .ForceCombineWithExisting = !cell});
}

void BattlePassPointPickups::RequestDefaultLevelCurrencyVisualsEvent(const RequestLevelObjectVisualsEvent& request) {
    if (!_pass->HasSaveData() || !_pass->SaveData().BattlePassStarted) return;
    const LevelCurrencyInstance* pickup = _levelCurrencyFactory->WithIdAt(request.Id, request.IdPos);
    if (pickup && HoldsPoints(pickup->StateData))
        publish(
            RequestedLevelObjectVisualsEvent{.Priority = 1, .VisualAddress = _pass->Theme().Points3DPrefab.Address});
}

// Adds the points that are left in the level directly to the wallet. There is no fly-out animation, because the season
// is over.
void BattlePassPointPickups::CollectLevelCurrency() {
    const double points = CleanupLevelCurrency();
    _playerDataService->Section<AccountData>()->Currencies[CurrencyTypes::BattlePassPoints] += points;
    publish(BattlePassItemsUpdated());
}

// Uses the saved records, because pickups that are still locked have no instance in the level.
double BattlePassPointPickups::CleanupLevelCurrency() {
    double points = 0;
    std::vector<int> ids;
    for (const auto& pickup : _levelCurrencyFactory->Data().LevelCurrencyDataList) {
        if (!HoldsPoints(pickup)) continue;
        points += pickup->Amount;
        ids.push_back(pickup->Id);
    }
    for (const int id : ids) _levelCurrencyFactory->RemoveLevelCurrencyInstance(id);
    return points;
}
