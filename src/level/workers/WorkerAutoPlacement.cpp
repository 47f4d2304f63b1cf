#include "level/workers/WorkerAutoPlacement.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "abilities/api/AbilityMessages.h"
#include "ads/api/VizeDozidMessages.h"
#include "core/application/IApplicationService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/data/BoostSaveData.h"
#include "core/time/TimeMessages.h"
#include "core/util/SortStably.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "level/api/GateMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/markers/MovableMarkersResolutionHandler.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerFactoryBase.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/haptics/HapticsService.h"

static constexpr GridVector SidesOfAnObstacle[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

// Returns whether the worker still exists, is active and is not being touched by the player.
static bool isAtHand(const Ref<WorkerInstanceBase>& worker) {
    return worker && worker->IsActive() && !(worker->Model() && worker->Model()->IsTouched());
}

static bool staysAt(const Ref<WorkerInstanceBase>& worker, GridVector cell) {
    return isAtHand(worker) && worker->Pos() == cell;
}

static bool mayMerge(const Ref<WorkerInstanceBase>& worker) {
    return isAtHand(worker) && !worker->IsMaxLevel() && !Contains(worker->Status(), MovableMarkerStatus::LockMerging);
}

static bool isIdle(const Ref<WorkerInstanceBase>& worker) { return isAtHand(worker) && !worker->TargetPos(); }

// Moves the model back to the worker's cell, for example after a cancelled move.
static void sendModelHome(const Ref<WorkerInstanceBase>& worker) {
    if (isAtHand(worker)) run(worker->MoveToPositionOverTime(worker->Pos()));
}

WorkerAutoPlacement::WorkerAutoPlacement() {
    on([this](const GetSaveDataEvent& sections) { _vizeDozidSaveData = sections.GetSaveData<VizeDozidSaveData>(); });
    on([this](const PlayEndLevelCelebrationEvent&) { _isWon = true; });
    on([this](const ReturnedFromCelebrationEvent&) { _isWon = false; });
    on([this](const TriggerTimeSkipEvent&) {
        _hasCaughtUp = bool(_vizeDozidSaveData);  // false if a debug time skip happens while the level is loading
        TryAutoRepositionWumbles();
    });
    on([this](const OfflineWorkStepEvent&) { ArrangeAtOnce(); });
    on(_applicationService->OnApplicationCatchUp, &WorkerAutoPlacement::TryAutoRepositionWumbles);
    on([this](const OnVizeDozidStartedEvent&) { TryAutoRepositionWumbles(); });
    on([this](const MoveAllBoxesToNextCheckPointEvent&) { TryAutoRepositionWumbles(); });
    on([this](const GoodNightAbilityResolvedEvent&) { TryAutoRepositionWumbles(); });
    on([this](const ObstacleDestroyedEvent&) { TryAutoRepositionWumbles(); });
    on([this](const WorkerSpawnedEvent& worker) {
        if (!worker.Despawning) TryAutoRepositionWumbles();
    });
    // Rearrange the workers if the player drops one where there is nothing to dig.
    on([this](const WorkerTargetAssignmentChangedEvent& landed) {
        if (landed.userInput == true && !landed.newObstaclePos) TryAutoRepositionWumbles();
    });
}

bool WorkerAutoPlacement::IsOn() const { return _hasCaughtUp && !_isWon && _vizeDozidSaveData->KingActive; }

void WorkerAutoPlacement::TryAutoRepositionWumbles() {
    if (!IsOn()) return;
    _isRequested = true;
    if (!IsArranging()) _arranging = Arrange();
}

Task<> WorkerAutoPlacement::Arrange() {
    try {
        do {
            _isRequested = false;
            co_await nextFrame();
            co_await AutoRepositionWumbles();
        } while (IsOn() && (_isRequested || (std::ranges::any_of(Participants(), isIdle) && GetBestFreePlace())));
    } catch (const std::exception& error) {
        logException(error, "WorkerAutoPlacement");
    }
}

// Arranges the workers instantly, without walk animations. Used while offline progress is simulated. Workers that were
// walking are first put back on their cells.
void WorkerAutoPlacement::ArrangeAtOnce() {
    _hasCaughtUp = bool(_vizeDozidSaveData);
    if (!IsOn()) return;
    const ScopedFlag instant(_isInstant);
    _arranging = {};
    for (const Worker& worker : Participants()) worker->SetModelPosition(worker->Pos());
    constexpr int mostRounds = 10;  // prevents an endless loop if a free cell cannot be filled
    for (int round = 0; round < mostRounds && !IsArranging(); ++round) {
        _arranging = AutoRepositionWumbles();
        if (!std::ranges::any_of(Participants(), isIdle) || !GetBestFreePlace()) break;
    }
}

Task<> WorkerAutoPlacement::AutoRepositionWumbles() {
    co_await AutoMergeAllWorkers(Participants());
    const Workers workers = Participants();
    for (const Worker& worker : workers) co_await RepositionSpecificWorker(worker);
    co_await SwapHighestWorkers(workers);
    for (const Worker& worker : Participants()) {
        // A worker may still be idle here, for example because the player interrupted its move.
        if (isIdle(worker)) publish(UpdateWorkerTargetEvent{worker->Id(), worker->WorkerType()});
        worker->UpdateTargetPosEvent(false);
    }
}

WorkerAutoPlacement::Workers WorkerAutoPlacement::Participants() const {
    Workers workers;
    for (const auto type : {WorkerTypes::PetWumble, WorkerTypes::Normal}) {  // the pet picks its cell first
        const WorkerFactoryBase& family = _crew->FamilyOf(type);
        for (int i = 0; i < family.TotalActiveWorkers(); ++i) {
            WorkerInstanceBase& worker = family[i];
            if (worker.IsActive() && !worker.Locked()) workers.push_back(&worker);
        }
    }
    return workers;
}

// Waits until the player is not dragging anything. A drag may be about to push another worker onto a cell that still
// counts as free.
Task<> WorkerAutoPlacement::WaitForTheFinger() {
    if (_markers->IsDragging()) co_await until([this] { return !_markers->IsDragging(); });
}

// Plays the walk to a cell. The task also ends if the worker is removed on the way.
Task<> WorkerAutoPlacement::Walk(Worker worker, GridVector to) {
    if (_isInstant) co_return worker->SetModelPosition(to);
    const Task<> walk = worker->MoveToPositionOverTime(worker->Pos().ToVec3XZ(), to.ToVec3XZ());
    if (walk.running()) co_await until([&] { return !walk.running(); });
}

// Merges from the lowest level up, so that merged workers can merge again. Idle workers walk to busy ones. The pet
// stays where it is, and its partner walks to it.
Task<> WorkerAutoPlacement::AutoMergeAllWorkers(Workers workers) {
    std::map<int, Workers> byLevel;
    for (const Worker& worker : workers) byLevel[worker->LevelIndex()].push_back(worker);
    const auto order = [](const Worker& worker) { return std::pair(worker->TargetPos().has_value(), worker->Pos().z); };
    const auto isPet = [](const Worker& worker) { return worker->WorkerType() == WorkerTypes::PetWumble; };
    for (auto& [level, group] : byLevel) {
        while (group.size() > 1) {
            co_await WaitForTheFinger();
            std::erase_if(group,
                          [&](const Worker& worker) { return !mayMerge(worker) || worker->LevelIndex() != level; });
            if (group.size() < 2) break;
            Workers ordered = group;
            SortStably(ordered, order);
            Worker mover = ordered.front(), partner = ordered.back();
            if (const auto pet = std::ranges::find_if(ordered, isPet); pet != ordered.end()) {
                partner = *pet;
                ordered.erase(pet);
                mover = ordered.back();
            }
            std::erase_if(group, [&](const Worker& worker) { return worker == mover || worker == partner; });
            co_await AutoMergeWorker(mover, partner);
            if (partner) byLevel[partner->LevelIndex()].push_back(partner);
        }
    }
}

Task<> WorkerAutoPlacement::AutoMergeWorker(Worker mover, Worker partner) {
    const GridVector from = mover->Pos(), to = partner->Pos();
    mover->ResetTarget();
    co_await Walk(mover, to);
    if (staysAt(mover, from) && staysAt(partner, to) &&
        _mergeHandler->TryMergeWorkers(mover->Id(), mover->WorkerType(), partner->Id(), partner->WorkerType()))
        co_return HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    sendModelHome(mover);
    // the merge failed: resume work
    if (staysAt(mover, from)) publish(UpdateWorkerTargetEvent{mover->Id(), mover->WorkerType()});
}

Task<> WorkerAutoPlacement::RepositionSpecificWorker(Worker worker) {
    co_await WaitForTheFinger();
    if (!IsOn() || !isIdle(worker)) co_return;
    const std::optional<PlacementTargetingTileInfo> place = GetBestFreePlace();
    if (!place) co_return;
    const GridVector from = worker->Pos();
    co_await Walk(worker, place->NewPosition);
    const ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(place->NewTarget);
    const bool canBeDug = obstacle && obstacle->IsTargetable() && !obstacle->HasNoHealthRemaining();
    if (!staysAt(worker, from) || !canBeDug || !IsFree(place->NewPosition, place->NewTarget) || _markers->IsDragging())
        co_return sendModelHome(worker);
    publish(GenericSwapTilesEvent{.Source = place->NewPosition, .Target = from});
    worker->SetPositionAndTarget(place->NewPosition, place->NewTarget, false);
    worker->SetModelPosition(place->NewPosition);
}

bool WorkerAutoPlacement::IsFree(GridVector cell, GridVector target) const {
    return _grid->IsClearPathBetweenGridPositions(target, cell) && !_grid->TryGetMarkerAt(cell);
}

std::vector<PlacementTargetingTileInfo> WorkerAutoPlacement::GetAllAvailableTargets() const {
    std::vector<PlacementTargetingTileInfo> places;
    for (const ObstacleInstance* obstacle : _obstacleFactory->RemainingObstaclesByList()) {
        for (const GridVector cell : obstacle->OccupyingGridPositions()) {
            for (const GridVector side : SidesOfAnObstacle) {
                if (IsFree(cell + side, cell) && obstacle->IsTargetable())
                    places.push_back({cell + side, cell, obstacle});
            }
        }
    }
    return places;
}

// Prefers obstacles that cover a building or a gate, and then the obstacles deepest in the level.
std::optional<PlacementTargetingTileInfo> WorkerAutoPlacement::GetBestFreePlace() const {
    const std::vector<PlacementTargetingTileInfo> places = GetAllAvailableTargets();
    if (places.empty()) return {};
    return std::ranges::min(places, {}, [](const PlacementTargetingTileInfo& place) {
        return std::tuple(!place.Obstacle->IsAStructure(), -place.NewTarget.z, -place.NewPosition.z,
                          place.Obstacle->HealthLeft());
    });
}

Task<> WorkerAutoPlacement::SwapHighestWorkers(Workers workers) {
    Workers idle = workers;
    std::erase_if(idle, [](const Worker& worker) { return !isIdle(worker); });
    SortStably(idle, [](const Worker& worker) { return std::pair(-worker->LevelIndex(), -int(worker->WorkerType())); });
    for (const Worker& worker : idle) {
        co_await WaitForTheFinger();
        if (!isIdle(worker)) continue;
        if (const Worker busy = WeakestBelow(*worker, workers)) co_await SwapWumbles(worker, busy);
    }
}

// Returns the lowest-level worker that is digging, or null if none has a lower level than the idle worker. Ties go to
// an ordinary worker before the pet, then to the worker in the best position.
WorkerAutoPlacement::Worker WorkerAutoPlacement::WeakestBelow(const WorkerInstanceBase& idle,
                                                              const Workers& workers) const {
    const auto obstacleOf = [this](const Worker& worker) -> const ObstacleInstance* {
        return isAtHand(worker) && worker->TargetPos() ? _obstacleFactory->TryGetAtPosition(*worker->TargetPos())
                                                       : nullptr;
    };
    Workers weaker = workers;
    std::erase_if(weaker,
                  [&](const Worker& each) { return !obstacleOf(each) || each->LevelIndex() >= idle.LevelIndex(); });
    if (weaker.empty()) return {};
    return std::ranges::min(weaker, {}, [&](const Worker& each) {
        return std::tuple(each->LevelIndex(), each->WorkerType(), !obstacleOf(each)->IsAStructure(),
                          -each->TargetPos()->z, -each->Pos().z, obstacleOf(each)->HealthLeft());
    });
}

Task<> WorkerAutoPlacement::SwapWumbles(Worker idle, Worker busy) {
    const GridVector bench = idle->Pos(), place = busy->Pos();
    if (bench == place) logError("Worker already at position!");
    Task<> coming = Walk(idle, place);
    co_await Walk(busy, bench);
    co_await coming;
    if (staysAt(idle, bench) && staysAt(busy, place)) {
        const std::optional<GridVector> work = busy->TargetPos(), other = idle->TargetPos();
        idle->SetPositionAndTarget(place, work, false);
        busy->SetPositionAndTarget(bench, other, false);
    }
    sendModelHome(idle);
    sendModelHome(busy);
}
