#include "level/workers/WorkerFactoryBase.h"

#include <algorithm>
#include <limits>
#include <set>

#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/RecordIds.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "level/api/BoxMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/layout/LevelKit.h"
#include "level/markers/MovableMarkerSettingsBase.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "level/workers/WorkerModelBase.h"
#include "level/workers/WorkerSettings.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/visuals/CharacterVisuals.h"

WorkerFactoryBase::WorkerFactoryBase(const IWorkerSettings* settings, const MovableMarkerSettingsBase& globalSettings,
                                     const CharacterVisualsScriptableBase* visuals)
    : _settings(settings), _globalSettings(globalSettings), _allCharacterVisuals(visuals) {
    _gridStateInfoProvider->RegisterOccupiedGroup(*this);
    on([this](const GetSaveDataEvent& sections) { _workforceData = sections.GetSaveData<WorkforceData>(); });
    on([this](const SaveDataLoadedEvent&) { RegisterStateData(); });
    on([this](const LevelStartedEvent&) { RefreshWorkerTargets(); });
    on(&WorkerFactoryBase::ReleaseWorker);
    on([this](const OnBoxMovedEvent& moved) {
        if (moved.RewardType != SpawnBoxRewardType()) return;
        for (const Saved<WorkerData>& record : GetWorkforce()) {
            if (record->Id == moved.RewardID && record->Locked) record->Pos = moved.GridVector;
        }
    });
    on([this](const WorkerPickedUpByPlayerEvent& held) { ShowMergePartners(held.WorkerType, held.WorkerId, true); });
    on([this](const WorkerReleasedFromPlayerTouchEvent& released) {
        ShowMergePartners(released.WorkerType, released.WorkerId, false);
    });
    on([this](const DebugWorkerValueChangedEvent& change) {
        ForceWorkerMaxDamage = change.ForceMaxDamage.value_or(ForceWorkerMaxDamage);
    });
}

WorkerFactoryBase::~WorkerFactoryBase() = default;

WorkerInstanceBase* WorkerFactoryBase::TryGetWorkerWithId(int id) const {
    for (const auto& worker : _workers) {
        if (worker->Id() == id) return worker.get();
    }
    return nullptr;
}

WorkerInstanceBase* WorkerFactoryBase::TryGetWorkerAtPosition(GridVector cell, const LivingObject* except) const {
    for (const auto& worker : _workers) {
        if (worker->Pos() == cell && worker.get() != except && worker->IsActive()) return worker.get();
    }
    return nullptr;
}

WorkerInstanceBase* WorkerFactoryBase::GetHighestLevelWorker() const {
    const auto highest =
        std::ranges::max_element(_workers, {}, [](const auto& worker) { return worker->LevelIndex(); });
    return highest == _workers.end() ? nullptr : highest->get();
}

std::vector<WorkerInstanceBase*> WorkerFactoryBase::GetWorkersTargetingPosition(
    const std::vector<GridVector>& cells) const {
    std::vector<WorkerInstanceBase*> targeting;
    for (const auto& worker : _workers) {
        const auto target = worker->TargetPos();
        if (target && std::ranges::find(cells, *target) != cells.end()) targeting.push_back(worker.get());
    }
    return targeting;
}

int WorkerFactoryBase::GetHighestActiveWorkerLevelIndex() const {
    int highest = 0;
    for (const auto& worker : _workers) {
        if (worker->IsActive()) highest = std::max(highest, worker->LevelIndex());
    }
    return highest;
}

int WorkerFactoryBase::GetLowestActiveWorkerLevelIndex() const {
    int lowest = std::numeric_limits<int>::max();
    for (const auto& worker : _workers) {
        if (worker->IsActive()) lowest = std::min(lowest, worker->LevelIndex());
    }
    return lowest;
}

bool WorkerFactoryBase::IsPositionOccupied(GridVector pos, int id, bool checkAll) const {
    if (!checkAll && id < 0) return false;
    return std::ranges::any_of(
        _workers, [&](const auto& worker) { return worker->Pos() == pos && (checkAll || worker->Id() != id); });
}

int WorkerFactoryBase::GetTotalActiveWorkersAtIndex(int levelIndex) const {
    if (!_workforceData) return 0;
    return int(std::ranges::count_if(_workforceData->WorkerDataList,
                                     [levelIndex](const auto& record) { return record->LevelIndex == levelIndex; }));
}

bool WorkerFactoryBase::HasAnyToMerge(int petWumbleLevelIndex) const {
    return _workforceData && std::ranges::any_of(_workforceData->WorkerDataList, [&](const auto& record) {
               return GetTotalActiveWorkersAtIndex(record->LevelIndex) > 1 || record->LevelIndex == petWumbleLevelIndex;
           });
}

bool WorkerFactoryBase::HidesPairsInBoxes() const {
    std::set<int> levels;
    for (const auto& worker : _workers) levels.insert(worker->LevelIndex());
    return levels.size() == _workers.size() && GetWorkforce().size() > _workers.size();
}

int WorkerFactoryBase::GetNextFreeId() const { return LowestFreeId(GetWorkforce()); }

bool WorkerFactoryBase::CreateNewWorkerInstance(int levelIndex, RewardBoxTypes boxType, GridVector spawnPos,
                                                int workerId, bool isFree) {
    if (levelIndex < 0 || levelIndex > WorkerInstanceBase::HighestNewLevel) return false;
    const Saved<WorkerData> record = AddNewWorker(workerId < 0 ? GetNextFreeId() : workerId, levelIndex);
    record->Pos = spawnPos;
    PreLoadWorkerVisual(levelIndex);
    PreLoadWorkerVisual(levelIndex + 1);
    if (!isFree && _settings) {
        ++_workforceData->TotalWorkersSpawned;
        _workforceData->SpawnerLevelIndex = _workforceData->TotalWorkersSpawned / _settings->GetSpawnsPerSpawnerLevel();
    }
    if (boxType == RewardBoxTypes::None) {
        if (WorkerInstanceBase* worker = SpawnNewWorker(record))
            worker->TriggerAnimation(WorkerAnimationParameters::SPAWN);
        publish(WorkerSpawnedEvent{WorkerType(), levelIndex, false});
    } else {
        record->Locked = true;
        publish(SpawnBoxEvent{record->Id, spawnPos, SpawnBoxRewardType(), boxType, false});
    }
    publish(WorkerCountChangedEvent());
    return true;
}

WorkerInstanceBase* WorkerFactoryBase::SpawnNewWorker(const Saved<WorkerData>& record) {
    const Vec3 place = Spawn(record).ModelWorldPosition();
    publish(WorkerMovedFromUserInputEvent{record->Id, WorkerType(), place, record->Pos, record->Pos, true});
    return TryGetWorkerWithId(record->Id);
}

WorkerInstanceBase& WorkerFactoryBase::Spawn(const Saved<WorkerData>& record) {
    SceneObject* container = _levelKit->WorkerContainer.get();
    if (!container) logError("WorkerFactoryBase-SpawnNewWorker is Null");
    const Vec3 base = container ? container->position() : Vec3();
    auto* model = dynamic_cast<WorkerModelBase*>(AddressableFactory::GetPooledAsset(
        _globalSettings.ModelPrefab.Address, *_scope, container, base + record->Pos.ToVec3XZ()));

    const Scope::Injecting here(*_scope);
    WorkerInstanceBase& worker = *_workers.emplace_back(MakeInstance(record, model));
    if (model) model->Init(record->Id, _globalSettings);
    worker.RefreshLevel();
    PreLoadWorkerVisual(record->LevelIndex);
    PreLoadWorkerVisual(record->LevelIndex + 1);
    publish(WorkerCountChangedEvent());
    return worker;
}

// GetWorkforce returns a copy of the list, so listeners may add workers during the loop.
void WorkerFactoryBase::RegisterStateData() {
    PreSpawnAssets();
    for (const Saved<WorkerData>& record : GetWorkforce()) {
        if (record->Locked) continue;
        WorkerInstanceBase& worker = Spawn(record);
        if (!record->TargetPos) worker.TriggerAnimation(WorkerAnimationParameters::ASLEEP);
    }
}

void WorkerFactoryBase::ReleaseWorker(const ReleaseWorkerEvent& release) {
    if (release.WorkerType != WorkerType()) return;
    for (const Saved<WorkerData>& record : GetWorkforce()) {
        if (record->Id != release.WorkerId) continue;
        record->Locked = false;
        if (WorkerInstanceBase* worker = SpawnNewWorker(record))
            worker->TriggerAnimation(WorkerAnimationParameters::SPAWN);
        return publish(WorkerSpawnedEvent{WorkerType(), record->LevelIndex, false});
    }
}

void WorkerFactoryBase::RefreshWorkerTargets() {
    for (const Saved<WorkerData>& record : GetWorkforce()) {
        WorkerInstanceBase* worker = TryGetWorkerWithId(record->Id);
        if (worker && !worker->IsActive()) continue;
        if (worker) worker->LeaveTakenCell(*_gridStateInfoProvider);
        publish(UpdateWorkerTargetEvent{record->Id, WorkerType()});
    }
}

bool WorkerFactoryBase::TryRemoveWorkerWithId(int id) {
    const auto isIt = [id](const auto& worker) { return worker->Id() == id; };
    const auto found = std::ranges::find_if(_workers, isIt);
    const size_t records = GetWorkforce().size();
    if (found != _workers.end()) {
        const std::unique_ptr<WorkerInstanceBase> removed = std::move(*found);
        _workers.erase(found);
        removed->DestroyModel();
    }
    RemoveRecord(id);
    return GetWorkforce().size() < records;
}

void WorkerFactoryBase::RemoveEntireWorkforce() {
    for (const Saved<WorkerData>& record : GetWorkforce()) TryRemoveWorkerWithId(record->Id);
}

void WorkerFactoryBase::PreSpawnAssets() {
    AddressableFactory::PreSpawnAsset(_globalSettings.ModelPrefab.Address, *_scope);
}

void WorkerFactoryBase::PreLoadWorkerVisual(int levelIndex) const {
    const CharacterVisualElement* look =
        _allCharacterVisuals ? _allCharacterVisuals->TryGetCharacterElementAtLevel(levelIndex) : nullptr;
    if (!look) return;
    std::vector<AssetReference> needed{look->CharacterModel, look->MergeParticle, look->RevealParticle,
                                       look->NormalHitParticle, look->NonObstacleHitParticle};
    for (const AccessoryElement& accessory : look->AllAccessories) needed.push_back(accessory.AccessoryPrefab);
    if (look->UseEggTransition) needed.insert(needed.end(), {look->EggModel, look->EggSpawnParticle});
    for (const AssetReference& reference : needed) AddressableFactory::PreLoadAsset(reference);
}

void WorkerFactoryBase::ShowMergePartners(WorkerTypes heldType, int heldId, bool show) {
    if (heldType == WorkerType()) SelectAllMergeableWorkers(heldId, show);
}

void WorkerFactoryBase::SelectAllMergeableWorkers(int workerId, bool select) {
    if (const WorkerInstanceBase* worker = TryGetWorkerWithId(workerId))
        SelectAllMergeableWorkersWithLevel(worker->LevelIndex(), select, workerId);
}

void WorkerFactoryBase::SelectAllMergeableWorkersWithLevel(int levelIndex, bool select, int ignoredId) {
    for (const auto& worker : _workers) {
        worker->SetMergeAble(select && worker->IsActive() && worker->Id() != ignoredId &&
                             worker->LevelIndex() == levelIndex);
    }
}
