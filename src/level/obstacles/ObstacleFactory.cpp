#include "level/obstacles/ObstacleFactory.h"

#include <algorithm>

#include "ads/api/VizeDozidMessages.h"
#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/util/Numbers.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "level/api/IWorker.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelObjectRequests.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleModel.h"
#include "level/obstacles/ObstacleRewardDropper.h"
#include "level/obstacles/ObstacleSettings.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "presentation/visuals/LevelThemeVisuals.h"
#include "rewards/api/StatMessages.h"

ObstacleFactory::ObstacleFactory()
    : _workerFamilies(_scope->all<IWorkerInfoProviderBase>()), _defaultSettings(std::make_unique<ObstacleSettings>()) {
    _obstacleSettings = _configService->GetDynamicConfig<ObstacleSettings>();
    if (!_obstacleSettings) {
        logError("The campaign has no ObstacleSettings");
        _obstacleSettings = _defaultSettings.get();
    }
    if (const auto* visuals = _configService->GetDynamicConfig<AllCharacterVisuals>()) {
        for (const std::string& particle : {visuals->DestroyParticle, visuals->SpecialParticle})
            AddressableFactory::PreSpawnAsset(particle, *_scope);
    }
    on([this](const GetSaveDataEvent& sections) { _obstacleSetData = sections.GetSaveData<ObstacleSetData>(); });
    on([this](const SaveDataLoadedEvent&) { RegisterStateData(); });
    on([this](const DebugObstacleValueChangedEvent& change) {
        DisableMinTimersForObstacles = change.DisableMinTimersForObstacles.value_or(DisableMinTimersForObstacles);
        ForceMinTimersForObstacles = change.ForceMinTimersForObstacles.value_or(ForceMinTimersForObstacles);
    });
    on(&ObstacleFactory::AnswerVisuals);
    on([this](const ObstacleOnHitEvent& hit) {
        if (ObstacleInstance* obstacle = TryGetAtPosition(hit.ObstaclePosId)) obstacle->OnHit();
    });
    on([this](const RequestAddObstacleFlag& request) {
        if (ObstacleInstance* obstacle = TryGetAtPosition(request.IdPos)) obstacle->AddFlag(request.Flag);
    });
    on([this](const RequestRemoveObstacleFlag& request) {
        if (ObstacleInstance* obstacle = TryGetAtPosition(request.IdPos)) obstacle->RemoveFlag(request.Flag);
    });
}

ObstacleFactory::~ObstacleFactory() = default;

ObstacleInstance* ObstacleFactory::CreateInstance(const ObstacleGridObject& gridObject, const LevelLayout& levelLayout,
                                                  SceneObject* object) {
    auto* model = object ? object->get<ObstacleModel>() : nullptr;
    const Scope::Injecting here(*_scope);
    auto& obstacle =
        *_obstacles.emplace_back(std::make_unique<ObstacleInstance>(gridObject, levelLayout, *this, model));
    for (const GridVector cell : obstacle.OccupyingGridPositions()) {
        const auto place = std::ranges::lower_bound(_cells, cell, {}, &Cell::pos);
        if (place != _cells.end() && place->pos == cell) {
            logError("{}: two obstacles stand at {}", levelLayout.address(), cell.ToString());
        } else {
            _cells.insert(place, {cell, &obstacle});
        }
    }
    _remaining.push_back(&obstacle);
    if (model) {
        model->Init(gridObject, obstacle.MaxHealth);
        model->SpawnVisuals();
    }
    return &obstacle;
}

// Answers a request for the obstacle's model with the one from the layout or the theme. Abilities may answer the same
// request with other models.
void ObstacleFactory::AnswerVisuals(const RequestObstacleVisualsEvent& request) {
    const ObstacleInstance* obstacle = TryGetAtPosition(request.IdPos);
    const auto* levels = _configService->GetDynamicConfig<LevelLayoutSet>();
    if (!obstacle || !levels || !levels->VisualLayout) return;
    int seed = request.IdPos.z + request.IdPos.x;
    if (const auto level = _playerDataService->Section<LevelState>())
        seed = Truncate<int>(double(seed) + level->RandomLevelSeed);
    const ObstacleRewardTypes type = obstacle->RewardType;
    const std::string& own = obstacle->ObstacleLevelData.OverrideVisual;
    const std::string address = own.empty() ? levels->VisualLayout->GetObstacleVisual(type, seed) : own;
    if (address.empty()) {
        return logError("[ObstacleFactory]Failed to find an obstacle visual address for {} ({})",
                        request.IdPos.ToString(), enumName(type));
    }
    publish(RequestedObstacleVisualsEvent{.VisualAddress = address});
}

void ObstacleFactory::PlayDestroyParticle(const ObstacleInstance& obstacle) {
    const auto* visuals = _configService->GetDynamicConfig<AllCharacterVisuals>();
    std::string particle = obstacle.ObstacleLevelData.OverrideDestroyParticle;
    if (particle.empty() && visuals)
        particle = obstacle.IsBasic() ? visuals->DestroyParticle : visuals->SpecialParticle;
    if (particle.empty()) return;
    run(AddressablePFXFactory::AsyncPlayPfxAsset({particle}, *_scope, obstacle.ModelWorldPosition()));
}

void ObstacleFactory::AddObstacleToSaveData(ObstacleInstance& obstacle) {
    obstacle.SetStateData(_obstacleSetData->AddObstacle(obstacle.MaxHealth, obstacle.IdPos()));
}

void ObstacleFactory::RegisterStateData() {
    if (!_obstacleSetData) {
        throw Error("_obstacleSetData is not a ObstacleSetData, _obstacleSetData must send this Type");
    }
    auto& entries = _obstacleSetData->ObstacleDataList;
    std::erase_if(entries, [this](const auto& entry) {  // the layout may have changed since the save
        return !TryGetAtPositionIncludingDestroyedObstacles(entry->IdPos);
    });
    for (const auto& entry : entries) {
        if (ObstacleInstance* obstacle = TryGetAtPosition(entry->IdPos)) obstacle->SetStateData(entry);
    }
    ApplyDestroyedObstacles();

    on(&ObstacleFactory::OnWorkerAssignmentChanged);
    on([this](const StatsUpdatedEvent&) { RefreshAllObstacleDamage(); });
    on([this](const CardsUpdatedEvent&) { RefreshAllObstacleDamage(); });
    OnObstaclesUpdated();
}

void ObstacleFactory::ApplyDestroyedObstacles() {
    std::vector<GridVector> destroyed;
    const auto addOnce = [&destroyed](GridVector cell) {
        if (std::ranges::find(destroyed, cell) == destroyed.end()) destroyed.push_back(cell);
    };
    std::ranges::for_each(_obstacleSetData->DestroyedObstacles, addOnce);  // old saves may contain duplicates
    for (ObstacleInstance* obstacle : _remaining) {
        // If the game was killed before the obstacle dropped its reward, keep the obstacle, so that it breaks in the
        // next update.
        if (!obstacle->HasNoHealthRemaining() || !obstacle->StateData()->HasGivenReward) {
            obstacle->UpdateHealthUi();
            continue;
        }
        std::erase(_obstacleSetData->ObstacleDataList, obstacle->StateData());
        addOnce(obstacle->StateData()->IdPos);
    }
    _obstacleSetData->DestroyedObstacles = destroyed;
    for (const GridVector cell : destroyed) {
        ObstacleInstance* obstacle = TryGetAtPosition(cell);
        if (!obstacle) continue;
        std::erase(_remaining, obstacle);
        obstacle->DestroyModel(false, true);
        if (obstacle->IsDestructible() && obstacle->IsBasic()) ++TotalDestroyedBasicObstacles;
    }
}

ObstacleInstance* ObstacleFactory::TryGetAtPositionIncludingDestroyedObstacles(GridVector cell) const {
    const auto place = std::ranges::lower_bound(_cells, cell, {}, &Cell::pos);
    return place != _cells.end() && place->pos == cell ? place->obstacle : nullptr;
}

ObstacleInstance* ObstacleFactory::TryGetAtPosition(GridVector cell) const {
    ObstacleInstance* obstacle = TryGetAtPositionIncludingDestroyedObstacles(cell);
    return obstacle && !obstacle->IsDestroyed() ? obstacle : nullptr;
}

double ObstacleFactory::GetLowestObstacleHealth() const {
    const auto weakest = std::ranges::min_element(_obstacles, {}, &ObstacleInstance::MaxHealth);
    return weakest == _obstacles.end() ? 0 : (*weakest)->MaxHealth;
}

int ObstacleFactory::TotalCurrentObstacles() const {
    int cells = 0;
    for (const ObstacleInstance* obstacle : _remaining) cells += int(obstacle->OccupyingGridPositions().size());
    return cells;
}

const std::vector<GridVector>& ObstacleFactory::DestroyedIds() const {
    static const std::vector<GridVector> none;
    return _obstacleSetData ? _obstacleSetData->DestroyedObstacles : none;
}

bool ObstacleFactory::IsObstacleDestroyed(GridVector idPos) const {
    return std::ranges::find(DestroyedIds(), idPos) != DestroyedIds().end();
}

bool ObstacleFactory::HasRemainingPremiumRewards() const {
    return std::ranges::any_of(_remaining, &ObstacleInstance::HasRemainingPremiumRewards);
}

bool ObstacleFactory::IsFinalGateObstacleAlive() const {
    return std::ranges::any_of(_remaining,
                               [](const ObstacleInstance* each) { return each->ObstacleLevelData.EndsLevel(); });
}

void ObstacleFactory::BreakObstacle(ObstacleInstance& obstacle, bool playTransition) {
    if (!std::erase(_remaining, &obstacle)) return;
    if (playTransition && obstacle.IsDestructible()) PlayDestroyParticle(obstacle);
    obstacle.WorkComplete(_scope->find<ObstacleRewardDropper>());
    auto& destroyed = _obstacleSetData->DestroyedObstacles;
    if (!IsObstacleDestroyed(obstacle.IdPos())) destroyed.push_back(obstacle.IdPos());
    std::erase(_obstacleSetData->ObstacleDataList, obstacle.StateData());
    if (obstacle.IsDestructible() && obstacle.IsBasic()) ++TotalDestroyedBasicObstacles;
    for (ObstacleInstance* other : _remaining) {
        const bool splashed = std::ranges::any_of(other->SplashDmgDPSDependencies(), [&](const SplashDamage& splash) {
            return TryGetAtPosition(splash.Source) == &obstacle;
        });
        if (splashed) other->RefreshDPS();
    }
    obstacle.DestroyModel(playTransition, false);
}

void ObstacleFactory::DestroyObstacle(GridVector cell) {
    ObstacleInstance* obstacle = TryGetAtPosition(cell);
    if (!obstacle) return;
    obstacle->SetHealthLeft(0);
    publish(SaveGameEvent());
}
