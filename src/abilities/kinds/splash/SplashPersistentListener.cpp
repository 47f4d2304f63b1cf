#include <algorithm>
#include <map>
#include <utility>

#include "abilities/api/AbilityMessages.h"
#include "abilities/framework/AbilityValues.h"
#include "abilities/framework/TappableGroundEffectListener.h"
#include "abilities/kinds/splash/SplashWumble.h"
#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/util/SortStably.h"
#include "engine/base/log.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGridShape.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/paths/IPathfinder.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

namespace {
// Moves each Wumble with the Splash ability from target to target. Only this class changes the targets in the save.
class SplashPersistentListener : public TappableGroundEffectListener<SplashAbility, SplashLevelData> {
public:
    SplashPersistentListener() {
        on(&SplashPersistentListener::OnObstacleDestroyed);
        on(&SplashPersistentListener::OnAbilityResolved);
        on([this](const GenericSwapTilesEvent& swap) { run(MovePuddle(swap)); });
        on([this](const LevelLoadedEvent&) { OnAbilitySaveDataUpdate(); });
        on(&SplashPersistentListener::OnVisualisationStateUpdated);
    }

private:
    static constexpr GridVector NoCell = SplashLevelData::INVALID;

    bool IsReadyAt(GridVector cell) const override;
    bool IsShownAt(GridVector cell) const override;
    bool Claims(GridVector cell) const override { return InstanceTargeting(cell).has_value(); }
    void SetOff(GridVector cell) override { publish(TriggerSplashEvent{cell}); }
    std::optional<int64_t> InstanceTargeting(GridVector cell) const;
    Task<> MovePuddle(GenericSwapTilesEvent swap);

    void OnAbilitySaveDataUpdate() override;
    void OnAbilityResolved(const AbilityResolvedEvent& resolved);
    GridVector ChooseTarget(int firstRow) const;
    bool CanBeTarget(const ObstacleInstance& obstacle) const;
    std::pair<int, double> WorthOf(const ObstacleInstance& obstacle) const;

    void OnObstacleDestroyed(const ObstacleDestroyedEvent& broken);
    void OnVisualisationStateUpdated(const AbilityVisualisationStateUpdatedEvent& display);
    AbilityVisState StateOf(ElementId holderId, const SplashLevelData& record) const;
    void UpdateVisualiserElements();

    Inject<Scope> _scope;
    Inject<ObstacleFactory> _obstacles;
    Inject<IGridStateInfoProvider> _grid;
    Inject<IPathfinder> _pathfinder;
    const SplashSequenceSettings& _settings =
        Inject<ConfigService>()->GetDynamicConfigOrEmpty<SplashSequenceSettings>();
    std::map<int64_t, SplashWumble> _wumbles;  // keyed by ability instance ID
    // The number of presentations in progress for each Wumble. While there are any, the Wumble is not shown on its
    // obstacle.
    std::map<ElementId, int> _displaysUnderWay;
};

// These functions manage the puddle in which the Wumble hides.

std::optional<int64_t> SplashPersistentListener::InstanceTargeting(GridVector cell) const {
    for (const auto& [instanceId, record] : _abilitySaveData) {
        if (record->TargetPos == cell && cell != NoCell) return instanceId;
    }
    return {};
}

bool SplashPersistentListener::IsReadyAt(GridVector cell) const {
    if (!Claims(cell)) return false;
    return IsDugOut(cell, *_obstacles) ||
           _obstacles->TryGetAtPositionIncludingDestroyedObstacles(cell)->HasNoHealthRemaining();
}

// The puddle appears only after the Wumble's dive.
bool SplashPersistentListener::IsShownAt(GridVector cell) const {
    if (!IsReadyAt(cell)) return false;
    const auto wumble = _wumbles.find(*InstanceTargeting(cell));
    return wumble == _wumbles.end() || wumble->second.State() == AbilityVisState::Hiding;
}

Task<> SplashPersistentListener::MovePuddle(GenericSwapTilesEvent swap) {
    co_await nextFrame();
    if (IsReadyAt(swap.Source)) _abilitySaveData.at(*InstanceTargeting(swap.Source))->TargetPos = swap.Target;
}

// These functions choose the obstacles on which the Wumbles wait.

void SplashPersistentListener::OnAbilitySaveDataUpdate() {
    bool hasChanged = false;
    for (const auto& [instanceId, record] : _abilitySaveData) {
        if (record->TargetPos != NoCell || record->PreviousTarget != NoCell) continue;
        record->TargetPos = ChooseTarget(_grid->CurrentBasePositionZ());
        hasChanged |= record->TargetPos != NoCell;
    }
    if (hasChanged) publish(SaveGameEvent{.Source = "SplashAbility"});
    UpdateVisualiserElements();
}

void SplashPersistentListener::OnAbilityResolved(const AbilityResolvedEvent& resolved) {
    const auto found = _abilitySaveData.find(GetAbilityInstanceId(resolved.HolderId, resolved.AbilityId));
    if (found == _abilitySaveData.end()) return;
    SplashLevelData& record = *found->second;
    record.PreviousTarget = record.TargetPos;
    record.TargetPos = ChooseTarget(record.TargetPos.z + _abilityData->SelectorRowOffset);
    publish(SaveGameEvent{.Source = "SplashAbility"});
    UpdateVisualiserElements();
}

// Returns the first valid target that workers can dig their way to, searching row by row. Within a row, prefers
// obstacles with more neighbours. Returns NoCell if there is no target.
GridVector SplashPersistentListener::ChooseTarget(int firstRow) const {
    const GridVector start{LevelGridShape::Columns / 2, _grid->TotalGatesOpened() == 0
                                                            ? LevelGridShape::FirstRow
                                                            : _grid->CurrentBasePositionZ() + 1};
    for (int z = firstRow; z < _grid->FurthestOccupiedZ(); ++z) {
        std::vector<const ObstacleInstance*> candidates;
        for (int x = 0; x < LevelGridShape::Columns; ++x) {
            const ObstacleInstance* obstacle = _obstacles->TryGetAtPosition({x, z});
            if (obstacle && CanBeTarget(*obstacle)) candidates.push_back(obstacle);
        }
        SortStably(candidates, [this](const ObstacleInstance* obstacle) {
            const auto [neighbours, health] = WorthOf(*obstacle);
            return std::pair(-neighbours, -health);
        });
        for (const ObstacleInstance* candidate : candidates) {
            if (_pathfinder->GetPathBetweenPoints(start, candidate->IdPos())) return candidate->IdPos();
        }
    }
    return NoCell;
}

bool SplashPersistentListener::CanBeTarget(const ObstacleInstance& obstacle) const {
    const auto isTakenBeside = [&](GridVector side) { return Claims(obstacle.IdPos() + side); };
    return obstacle.IsTargetable() && !obstacle.HasNoHealthRemaining() &&
           obstacle.OccupyingGridPositions().size() == 1 &&
           MaskHolds(_abilityData->SupportedObstacleRewardsMask, obstacle.RewardType) &&
           std::ranges::none_of(SplashAbility::ADJACENT_LOCATIONS, isTakenBeside) &&
           !IsClaimedByAnybody(obstacle.IdPos());
}

// Returns the number of neighbouring obstacles, and the total health of the obstacle and its neighbours.
std::pair<int, double> SplashPersistentListener::WorthOf(const ObstacleInstance& obstacle) const {
    int neighbours = 0;
    double health = obstacle.HealthLeft();
    for (const GridVector side : SplashAbility::ADJACENT_LOCATIONS) {
        if (const ObstacleInstance* neighbour = _obstacles->TryGetAtPosition(obstacle.IdPos() + side)) {
            ++neighbours;
            health += neighbour->HealthLeft();
        }
    }
    return {neighbours, health};
}

// These functions show and hide the Wumbles.

void SplashPersistentListener::OnObstacleDestroyed(const ObstacleDestroyedEvent& broken) {
    const std::optional<int64_t> instanceId = InstanceTargeting(broken.idPos);
    if (!instanceId) return;
    const auto wumble = _wumbles.find(*instanceId);
    if (wumble == _wumbles.end() ||
        !wumble->second.TryDive(callback(&SplashPersistentListener::UpdateVisualiserElements)))
        UpdateVisualiserElements();
}

void SplashPersistentListener::OnVisualisationStateUpdated(const AbilityVisualisationStateUpdatedEvent& display) {
    const auto found = _abilitySaveData.find(GetAbilityInstanceId(display.HolderId, _abilityData->Id));
    if (found == _abilitySaveData.end()) return;
    const SplashLevelData& record = *found->second;
    const bool isStarting = display.State == VisualisationState::Starting;
    if (!isStarting && !_displaysUnderWay.contains(display.HolderId)) {
        return logError(
            "[SplashPersistentListener] Tried to remove visualisation state lock for '{}' but no entry was found",
            display.HolderId.ToString());
    }
    const AbilityVisState before = StateOf(display.HolderId, record);
    if ((_displaysUnderWay[display.HolderId] += isStarting ? 1 : -1) == 0) _displaysUnderWay.erase(display.HolderId);
    if (StateOf(display.HolderId, record) == before) return;
    run(AddressablePFXFactory::AsyncPlayPfxAsset(
        isStarting ? _settings.DisappearAppearParticles : _settings.AppearParticles, *_scope,
        record.TargetPos.ToVec3XZ()));
    UpdateVisualiserElements();
}

AbilityVisState SplashPersistentListener::StateOf(ElementId holderId, const SplashLevelData& record) const {
    using enum AbilityVisState;
    if (record.TargetPos == NoCell) return record.PreviousTarget == NoCell ? None : Presence;
    if (IsReadyAt(record.TargetPos)) return Hiding;
    return _displaysUnderWay.contains(holderId) ? None : Waiting;
}

void SplashPersistentListener::UpdateVisualiserElements() {
    for (const auto& [instanceId, record] : _abilitySaveData) {
        const ElementId holderId = HolderOfInstance(instanceId);
        SplashWumble& wumble = _wumbles.try_emplace(instanceId, holderId, _settings, *_scope).first->second;
        wumble.Show(StateOf(holderId, *record), record->TargetPos);
    }
}
}  // namespace

CONTENT(SplashPersistentListener)
