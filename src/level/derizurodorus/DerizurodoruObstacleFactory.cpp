#include "level/derizurodorus/DerizurodoruObstacleFactory.h"

#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "level/api/DerizurodoruMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/WorkerMessages.h"
#include "level/derizurodorus/DerizurodoruObstacleModel.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/layout/LevelLayoutSettings.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerInstanceBase.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/visuals/LevelThemeVisuals.h"

DerizurodoruObstacleFactory::DerizurodoruObstacleFactory() {
    on(&DerizurodoruObstacleFactory::AddDerizUrodoru);
    on(&DerizurodoruObstacleFactory::RestartDerizurodoru);
    on(&DerizurodoruObstacleFactory::RemoveDerizUrodoru);
    on([this](const DerizurodoruSpawnedEvent& spawned) {  // reserve the obstacle now; the blossom is shown later
        if (ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(spawned.Location)) Reserve(*obstacle, true);
        RetargetDiggersBeside(spawned.Location);
    });
}

const DerizUrodoruVisual& DerizurodoruObstacleFactory::Look() const {
    return _configService->NeedDynamicConfig<LevelLayoutSet>().VisualLayout->DerizurodoruVisuals;
}

void DerizurodoruObstacleFactory::AddDerizUrodoru(const ShowDerizurodoruEvent& show) {
    const GridVector cell = show.Location;
    ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(cell);
    if (!obstacle || _sugarObstacles.contains(cell)) return;
    Reserve(*obstacle, true);

    const AssetReference& asset = _configService->GetGlobalConfig<LevelLayoutSettings>().GetDerizurodoruObstacleInfo();
    SceneObject* parent = obstacle->Model() ? &obstacle->Model()->object() : nullptr;
    auto* model = dynamic_cast<DerizurodoruObstacleModel*>(
        AddressableFactory::GetPooledAsset(asset.Address, *_scope, parent, obstacle->ModelWorldPosition()));
    if (model)
        model->SpawnVisualElement(Look().VisualElementId.Address, callback([this, cell] { OnObstacleTapped(cell); }),
                                  !show.IsLoad);
    if (_sugarObstacles.empty())
        _timeService->AddBatchTick(callback(&DerizurodoruObstacleFactory::UpdateAllSugarObstacles));
    _sugarObstacles[cell] = {model, show.StartTime, show.Duration};
    UpdateAllSugarObstacles();
    show.OnComplete();
}

void DerizurodoruObstacleFactory::Reserve(ObstacleInstance& obstacle, bool isReserved) {
    obstacle.CanBeTargeted = !isReserved;
    obstacle.SetUILockedState(isReserved);
    if (obstacle.Model()) obstacle.Model()->EnableUi(!isReserved);
}

// Makes the workers next to the cell look for a new target: those who dig there may have to stop, and idle ones may be
// able to start.
void DerizurodoruObstacleFactory::RetargetDiggersBeside(GridVector cell) {
    for (WorkerInstanceBase* worker : _crew->Members()) {
        if (!worker->IsActive() || !GridVector::AreAdjacentGridPositions(worker->Pos(), cell)) continue;
        if (worker->TargetPos() == cell) worker->ResetTarget();
        publish(UpdateWorkerTargetEvent{worker->Id(), worker->WorkerType()});
    }
    if (ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(cell))
        _obstacleFactory->RefreshObstacleDPS(*obstacle);
}

void DerizurodoruObstacleFactory::UpdateAllSugarObstacles() {
    // not injected, because the service is created after this factory
    const auto& blossoms = _scope->get<DerizurodoruService>();
    for (const auto& [cell, blossom] : _sugarObstacles) {
        const bool isClaimable = blossoms.IsClaimable(cell);  // a claimable blossom stays in full bloom
        const TimeSpan left =
            isClaimable ? blossom.Duration : blossom.StartTime + blossom.Duration - _timeService->Now();
        if (blossom.Model) blossom.Model->RefreshTimeLeft(isClaimable, left, blossom.Duration);
    }
}

void DerizurodoruObstacleFactory::OnObstacleTapped(GridVector cell) {
    auto& blossoms = _scope->get<DerizurodoruService>();
    if (blossoms.IsWilted(cell) || _grid->IsGridPositionAccessible(cell))
        blossoms.TryCompleteBlossom(cell, false);
    else
        publish(UIShowDerizUrodoruPopupEvent{cell});
}

void DerizurodoruObstacleFactory::RestartDerizurodoru(const DerizurodoruRestartEvent& restart) {
    const auto found = _sugarObstacles.find(restart.Location);
    if (found == _sugarObstacles.end()) {
        return logError(
            "[DerizurodoruObstacleFactory] Trying to restart a blossom, but was unable to find an existing entry at {}",
            restart.Location.ToString());
    }
    found->second.StartTime = restart.StartTime;
    found->second.Duration = restart.Duration;
}

void DerizurodoruObstacleFactory::RemoveDerizUrodoru(const DerizurodoruRemovedEvent& removed) {
    const GridVector cell = removed.Location;
    if (const auto shown = _sugarObstacles.extract(cell)) {
        const AssetReference& effect = removed.Expired ? Look().WiltParticle : Look().ClaimParticle;
        if (effect.IsSet()) run(AddressablePFXFactory::AsyncPlayPfxAsset(effect, *_scope, cell.ToVec3XZ()));
        if (DerizurodoruObstacleModel* model = shown.mapped().Model.get()) {
            model->Return();
            AddressableFactory::ReturnPooledAsset(model);
        }
    }
    if (_sugarObstacles.empty())
        _timeService->RemoveBatchTick(callback(&DerizurodoruObstacleFactory::UpdateAllSugarObstacles));

    ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(cell);
    if (!obstacle) return;
    Reserve(*obstacle, false);
    removed.Expired ? RetargetDiggersBeside(cell) : _obstacleFactory->DestroyObstacle(cell);
    publish(SaveGameEvent());
}
