#include "abilities/kinds/dragon/DragonsBreath.h"

#include <algorithm>

#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "abilities/framework/ObstacleSearch.h"
#include "core/text/NumberText.h"
#include "engine/base/log.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGridShape.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleUtility.h"
#include "presentation/assets/AddressableFactory.h"

namespace {
class DragonsBreathProcessor
    : public TypedAbilityProcessor<DragonsBreathAbility, DragonsBreathAbilityResult, AnyCause, DragonsBreathLevelData> {
    struct Patch {
        DragonsBreathTargetArea Area;
        int Contained = 0;  // number of targets in the area
        double Health = 0;  // total health of these targets
    };

    bool CanActivateOn(const AnyCause&, int) override { return IsWorthIt(FindTargetInCurrentSection()); }

    std::shared_ptr<DragonsBreathAbilityResult> Gather(const AnyCause&, int level) override {
        const Patch patch = FindTargetInCurrentSection();
        if (!IsWorthIt(patch)) {
            logError(
                "[DragonsBreathProcessor] Tried to determine the results for DragonsBreathAbility, but unable to find "
                "a target area that meets the minimum affected obstacles. Found {} and needed {}",
                patch.Contained, _abilityData->MinimumAffectedObstacles);
            return nullptr;
        }
        const auto result = std::make_shared<DragonsBreathAbilityResult>();
        result->WorldPosition = TargetUtility::GetCenter(patch.Area, _search->GateRows(), _grid->MaxOccupiedZ());
        result->TargetArea = patch.Area;
        result->DamageMultiplier = _abilityData->AdditionalDamageMultiplierPerLevel.GetValues(level);
        return result;
    }

    void Resolve(DragonsBreathAbilityResult& result) override {
        _levelData->TargetAreas.push_back(result.TargetArea);
        publish(NewDragonsBreathAreaEvent{result.TargetArea});
    }

    bool IsWorthIt(const Patch& patch) const {
        return patch.Contained > 0 && patch.Contained >= _abilityData->MinimumAffectedObstacles;
    }

    // Returns the patch whose targets have the highest total health. Only considers patches with a target in their near
    // left corner.
    Patch FindTargetInCurrentSection() const {
        const auto isTarget = [this](const ObstacleInstance& obstacle) {
            return TargetUtility::IsDragonBreathTarget(obstacle, *_abilityData);
        };
        Patch best;
        for (const ObstacleInstance* corner : _search->Find({.From = {0, _grid->CurrentBasePositionZ() + 1},
                                                             .In = TargetQuery::Sections::Own,
                                                             .Reached = TargetQuery::Reach::Any,
                                                             .Ordered = TargetQuery::Order::AsListed,
                                                             .Accept = isTarget})) {
            Patch patch{{corner->IdPos(), _abilityData->TargetAreaSize}};
            for (const GridVector cell : TargetUtility::CellsOf(patch.Area)) {
                const ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(cell);
                if (!obstacle || !isTarget(*obstacle)) continue;
                ++patch.Contained;
                patch.Health += obstacle->HealthLeft();
            }
            if (patch.Health > best.Health) best = patch;
        }
        return best;
    }

    Inject<ObstacleSearch> _search;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<IGridStateInfoProvider> _grid;
};
}  // namespace

CONTENT(DragonsBreathAbility, BASE(BaseAbility), AdditionalDamageMultiplierPerLevel, SupportedObstacleRewardsMask,
        TargetAreaSize, MinimumAffectedObstacles, SystemPriority)
CONTENT(DragonsBreathProcessor)
CONTENT(DragonsBreathSequenceSettings, BASE(ObstacleLookSettings), AppearParticles, DisappearAppearParticles,
        ModelDisplayOffset, AnimatorPropertyIsFlying, AnimatorPropertyIsAttacking, DragonFireParticles,
        FireTransformSourceTag, ResolveResultsSignal, SequenceCompleteSignal, PlayFirePFXSignal,
        SequenceTimeoutDuration, OrbitSpeedMultiplier, StartOrbitProgress, MaximumOrbitPositionDelta,
        MaximumOrbitRotationDelta)

std::string DragonsBreathAbility::GetScalableDisplayValue(int level) const {
    return ForPlayers(ToPatternString(AdditionalDamageMultiplierPerLevel.GetValues(level), "P0"));
}

Json DragonsBreathAbilityResult::GetAbilityData() const {
    Json data = toJson(TargetArea);
    data.set("DamageMultiplier", DamageMultiplier);
    return data;
}

void DragonsBreathSequenceSettings::PreLoad() {
    if (!_preLoadPfx) return;
    for (const AssetReference* effect : {&AppearParticles, &DisappearAppearParticles, &DragonFireParticles})
        AddressableFactory::PreLoadAsset(*effect);
    ObstacleLookSettings::PreLoad();
}

bool TargetUtility::IsDragonBreathTarget(const ObstacleInstance& obstacle, const DragonsBreathAbility& ability) {
    return obstacle.IsTargetable() && !obstacle.HasNoHealthRemaining() &&
           obstacle.OccupyingGridPositions().size() == 1 &&
           MaskHolds(ability.SupportedObstacleRewardsMask, obstacle.RewardType);
}

bool TargetUtility::IsPositionInTargetArea(GridVector cell, const DragonsBreathTargetArea& area) {
    const GridVector offset = cell - area.BottomLeftPos;
    return offset.x >= 0 && offset.x < area.AreaSize.x && offset.z >= 0 && offset.z < area.AreaSize.z;
}

std::vector<GridVector> TargetUtility::CellsOf(const DragonsBreathTargetArea& area) {
    std::vector<GridVector> cells;
    for (int x = 0; x < area.AreaSize.x; ++x) {
        for (int z = 0; z < area.AreaSize.z; ++z) cells.push_back(area.BottomLeftPos + GridVector{x, z});
    }
    return cells;
}

Vec3 TargetUtility::GetCenter(const DragonsBreathTargetArea& area, std::vector<int> gateRows, int maxOccupiedZ) {
    gateRows.insert(std::ranges::upper_bound(gateRows, maxOccupiedZ), maxOccupiedZ);
    const GridVector from = area.BottomLeftPos;
    const int sectionEnd = gateRows[std::min(size_t(GetSectionIndex(from.z, gateRows)), gateRows.size() - 1)];
    const int xEnd = std::min(from.x + area.AreaSize.x, LevelGridShape::Columns);
    const int zEnd = std::min(from.z + area.AreaSize.z, sectionEnd);
    return {float(from.x + xEnd - 1) / 2, 0, float(from.z + zEnd - 1) / 2};
}
