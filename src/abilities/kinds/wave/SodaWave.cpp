#include "abilities/kinds/wave/SodaWave.h"

#include <algorithm>
#include <array>

#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "engine/base/log.h"
#include "level/api/LevelLayoutSet.h"
#include "level/gates/GateFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGridShape.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleFactory.h"

namespace {
// Calculates what a wave hits. In each column, the wave rolls over empty cells to the first obstacle. It spends its
// damage on that obstacle and those directly behind it.
class SodaWaveProcessor : public TypedAbilityProcessor<SodaWaveAbility, SodaWaveAbilityResult> {
    struct Column {
        double Budget = 0;
        bool HasHit = false, IsClosed = false;
    };
    using Columns = std::array<Column, LevelGridShape::Columns>;

    bool CanActivateOn(const AnyCause&, int) override { return !_obstacleFactory->RemainingObstaclesByList().empty(); }

    std::shared_ptr<SodaWaveAbilityResult> Gather(const AnyCause&, int level) override {
        constexpr int rowsOfAGate = 2;
        const std::set<GridVector> blocked = BlockedPositionUtility::GetBlockedPositions(
            BlockedPositionUtility::GetCurrentLevelLayout(*_configService, *_campaignProgress));
        const int firstRow = _grid->CurrentBasePositionZ() + (_grid->TotalGatesOpened() > 0 ? rowsOfAGate : 0);
        const int lastRow = _gateFactory->NextGate() ? _gateFactory->NextGate()->IdPos().z : 0;
        Columns columns;
        columns.fill({_effects->DpsOfNewWorker() * _abilityData->DamageDurationPerLevel.GetValues(level)});

        const auto result = std::make_shared<SodaWaveAbilityResult>();
        for (int z = firstRow; z <= lastRow; ++z) {
            for (int x = 0; x < LevelGridShape::Columns; ++x) {
                if (blocked.contains({x, z})) columns[x].IsClosed = true;
                if (!columns[x].IsClosed) RollInto({x, z}, columns, *result);
            }
        }
        return result;
    }

    void RollInto(GridVector cell, Columns& columns, SodaWaveAbilityResult& result) const {
        Column& column = columns[cell.x];
        const ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(cell);
        if (!obstacle || obstacle->IdPos() != cell) {  // a large obstacle can only be hit on its first cell
            column.IsClosed = column.HasHit;
            return;
        }
        if (!obstacle->IsTargetable()) {
            column.IsClosed = true;
            return;
        }
        const bool isLarge = obstacle->OccupyingGridPositions().size() > 1;
        if (isLarge && !column.HasHit) {
            for (const GridVector covered : obstacle->OccupyingGridPositions()) {
                if (covered.x < LevelGridShape::Columns) columns[covered.x].IsClosed = true;
            }
        }
        const double damage = std::min(column.Budget, std::max(obstacle->HealthLeft(), 0.0));
        result.DamageAllocation.push_back({cell, damage});
        column.Budget -= damage;
        column.HasHit = true;
        column.IsClosed = isLarge || column.Budget <= 0;
    }

    void Resolve(SodaWaveAbilityResult& result) override {
        for (SodaWaveAbilityResult::Blow& blow : result.DamageAllocation) {
            if (blow.IsResolved) continue;
            if (ObstacleInstance* obstacle = result.Take(blow, *_obstacleFactory, "SodaWaveProcessor"))
                obstacle->ForceApplyDamage(blow.Damage);
        }
    }

    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<AbilityEffects> _effects;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<GateFactory> _gateFactory;
    Inject<IGridStateInfoProvider> _grid;
};
}  // namespace

CONTENT(SodaWaveAbility, BASE(BaseAbility), DamageDurationPerLevel)
CONTENT(SodaWaveProcessor)

std::string SodaWaveAbility::GetScalableDisplayValue(int level) const {
    return DurationAtLevel(DamageDurationPerLevel, level, ScaledStatDisplayFormat);
}

ObstacleInstance* SodaWaveAbilityResult::Take(Blow& blow, const ObstacleFactory& obstacles, std::string_view who) {
    blow.IsResolved = true;
    ObstacleInstance* obstacle = obstacles.TryGetAtPosition(blow.IdPos);
    if (!obstacle)
        logInfo("[{}] Unable to find the obstacle at position {} to apply damage to", who, blow.IdPos.ToString());
    return obstacle;
}

Json SodaWaveAbilityResult::GetAbilityData() const {
    double total = 0;
    std::vector<GridVector> cells;
    for (const Blow& blow : DamageAllocation) {
        total += blow.Damage;
        cells.push_back(blow.IdPos);
    }
    Json data = Json::object();
    data.set("TotalDamage", total);
    data.set("Targets", toJson(cells));
    return data;
}

const LevelLayout& BlockedPositionUtility::GetCurrentLevelLayout(ConfigService& config,
                                                                 const CampaignProgress& progress) {
    return config.NeedDynamicConfig<LevelLayoutSet>().GetSavedLevel(progress.CurrentMainLevelId());
}

std::set<GridVector> BlockedPositionUtility::GetBlockedPositions(const LevelLayout& layout) {
    std::set<GridVector> cells;
    for (const GridObject& barrier : layout.Barriers)
        cells.insert(barrier.GetOccupyingGridPositions().begin(), barrier.GetOccupyingGridPositions().end());
    return cells;
}
