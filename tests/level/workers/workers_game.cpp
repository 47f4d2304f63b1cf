/*
 * Runs a level for tests from the game's own factories and controllers, with fakes for cards,
 * boosts, the race and the opening of boxes. The constructor sets up what outlasts a level, which
 * is the settings and the camera, and builds the first level. load() hands the save to that level
 * and starts it; a later load() builds a new level first, with the same save and obstacle records.
 * Time moves only when a test asks for it, through pass() or the finger functions, which must come
 * in the order hold, move, release.
 */
#include "level/workers/workers_game.h"

#include "ads/without_ads.h"
#include "core/config/CampaignSettings.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/PickupData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "core/save/handed_sections.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/scene/prefab.h"
#include "events/bonerace/without_race.h"
#include "level/api/BoxMessages.h"
#include "level/api/GridObjectChangedEvent.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/darediris/GlobalDareDiriSettings.h"
#include "level/gates/CheckPointStatService.h"
#include "level/gates/GateFactory.h"
#include "level/grid/LevelGridSettings.h"
#include "level/layout/LevelKit.h"
#include "level/layout/LevelLayoutSettings.h"
#include "level/layout/LevelObjectFactory.h"
#include "level/level_game.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/markers/MovableMarkersResolutionHandler.h"
#include "level/markers/PlacementHighlightController.h"
#include "level/obstacles/ObstacleController.h"
#include "level/pet/PetWumbleController.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleSettings.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerSettings.h"
#include "presentation/camera/CameraController.h"
#include "presentation/worldui/WorldUITrackingFactory.h"
#include "presentation/worldui/WorldUITrackingSettings.h"
#include "rewards/cards/TreatBoxService.h"

namespace {
// Answers the request for a box with the release of its worker, under the same RewardId, so that
// no test has to open boxes.
struct BoxesThatOpenAtOnce : LivingObject {
    BoxesThatOpenAtOnce() {
        on([](const SpawnBoxEvent& box) { publish(ReleaseWorkerEvent{box.RewardId}); });
    }
};
}  // namespace

WorkersGame::WorkersGame(const TemporaryFolder& data) : ServicesGame(data) {
    auto& config = scope.get<ConfigService>();
    config.AddGlobalScriptables({Asset<GlobalPetWumbleSettings>("settings/level/GlobalPetWumbleSettings"),
                                 Asset<GlobalDareDiriSettings>("settings/level/GlobalDareDiriSettings"),
                                 Asset<LevelGridSettings>("settings/level/LevelGridSettings"),
                                 Asset<LevelLayoutSettings>("settings/level/LevelLayoutSettings"),
                                 Asset<GlobalWorkerSettings>("settings/level/GlobalWorkerSettings"),
                                 Asset<WorldUITrackingSettings>("settings/presentation/WorldUITracking")});
    config.AddDynamicScriptables(Asset<CampaignSettings>("settings/app/MainCampaign")->GetAllScriptables(),
                                 ConfigService::DEFAULT_ID);
    // The camera belongs to the outer scope, not to the level, so it stays when build() replaces
    // the level.
    scope.existing<CameraController>(*spawn("views/CameraRig", scope).get<CameraController>());
    game.run(0.1);  // waits for the login
    build();
}

void WorkersGame::build() {
    // Without this line the assignment below would create the new scope while the old level still
    // exists, and only then destroy the old one.
    level.reset();
    level = std::make_unique<Scope>("Level", &scope);
    level->existing<LevelKit>(*spawn("levels/LevelKit", *level).get<LevelKit>());
    level->service<TestCards, ICardInfo>();
    level->service<CheckPointStatService>();
    level->service<TreatBoxService>();
    level->service<TestVizeDozid, IVizeDozidService>();
    level->service<NoBoneRace, IJubbleBoneRaceService>();
    level->service<DareDirisFactory>();
    level->eager<WorldUITrackingFactory>();
    level->eager<LevelGridState, IGridStateInfoProvider>();
    level->eager<WorkerFactory, Many<IWorkerInfoProviderBase>>();
    level->eager<PetWumbleFactory, Many<IWorkerInfoProviderBase>>();
    level->service<Crew>();
    level->eager<WorkerMergeResolutionHandler>();
    level->eager<ObstacleFactory, ITargetInfoProvider>();
    level->service<NoIncomeBoosts, IIncomeBoostsService>();
    level->service<SystemUnlockingService>();
    level->service<LevelObjectFactory>();
    level->service<IncomeGeneratorFactory>();
    level->service<GateFactory>();
    level->eager<ObstacleController, Many<IDecisionPointTimeProvider>>();
    level->eager<BoxesThatOpenAtOnce>();
    level->eager<PetWumbleController>();
    level->eager<WorkerController>();
    level->eager<MovableMarkersResolutionHandler>();
    level->eager<PlacementHighlightController>();
    level->build();
    // These pointers lead into the level scope, so they must be fetched again after each build. A
    // copy that a test took before a second load() dangles.
    factory = &level->get<WorkerFactory>();
    controller = &level->get<WorkerController>();
    merging = &level->get<WorkerMergeResolutionHandler>();
    // The boxes and the records belong to this object and outlive the level. The new grid knows
    // nothing of them, so they are registered and spawned again here.
    level->get<LevelGridState>().RegisterTemporaryOccupiedGroup(boxes);
    for (const ObstacleGridObject& record : records) {
        publish(GridObjectChangedEvent{GridObjectChangedEvent::Type::Spawned, record.GetOccupyingGridPositions()});
        level->get<ObstacleFactory>().CreateInstance(record, layout);
    }
}

void WorkersGame::load() {
    // The first load() finds no workforce data in the factory and uses the level from the
    // constructor. Later calls find the data of the earlier load and start from a new level.
    if (factory->CurrentWorkforceData()) build();
    level->get<LevelGridState>().RegisterGatePositionGroup({{0, 9}});
    HandedSections sections;
    // The workforce, the obstacles and the level state are members, so what the game wrote into
    // them comes back at the next load(). The sections made on the spot below start empty each
    // time.
    sections.add(workforce);
    sections.add(obstacles);
    sections.add(Record<AllTreatBoxSaveData>());
    sections.add(levelState);
    sections.add(Record<DareDirisMapData>());
    sections.add(Record<SystemUnlockSaveData>());
    // The sections must be handed out before the event that says they are loaded, and the level
    // starts only after that.
    sections.handOut();
    publish(SaveDataLoadedEvent());
    publish(LevelStartedEvent());
    time().StartTickOnUpdate();
}

void WorkersGame::pass(double seconds) {
    // Runs frames of 0.1 seconds. The margin of half a frame absorbs the rounding errors of the
    // sum: pass(0.5) runs five frames, as 0.4 is below 0.45 and 0.5 is not. Less than 0.05 seconds
    // runs no frame.
    for (double passed = 0; passed < seconds - 0.05; passed += 0.1) game.frame(0.1);
}

ObstacleInstance& WorkersGame::addObstacle(GridVector pos, int level) {
    // The record goes into a deque, where adding at the end leaves references to earlier records
    // valid. It also lets build() create the obstacle again after a restart.
    ObstacleGridObject& record = records.emplace_back();
    record.IdPos = pos;
    record.LevelIndex = level;
    publish(GridObjectChangedEvent{GridObjectChangedEvent::Type::Spawned, record.GetOccupyingGridPositions()});
    // The parameter hides the member of the same name, hence "this".
    return *this->level->get<ObstacleFactory>().CreateInstance(record, layout);
}

WorkerInstanceBase& WorkersGame::addWorker(GridVector pos, int level) {
    factory->CreateNewWorkerInstance(level, RewardBoxTypes::None, pos, -1, true);
    // Relies on the factory putting a new worker at the end of its list.
    return (*factory)[factory->TotalActiveWorkers() - 1];
}

// A ray from height 10 straight down onto the cell, with cell coordinates used as world
// coordinates: {3, 4} gives the origin (3, 10, 4).
static Ray above(GridVector cell) { return {{float(cell.x), 10, float(cell.z)}, {0, -1, 0}}; }

void WorkersGame::hold(WorkerInstanceBase& worker) {
    _held = worker.Model();
    // The finger starts on the worker's own cell, so a release() without a move() lets go right
    // there.
    _finger = worker.Pos();
    _held->OnTouchDown(above(_finger));
}

void WorkersGame::move(GridVector cell) {
    _finger = cell;
    _held->OnDragUpdate(above(cell));
    // One frame per cell lets the game react to each cell on the way, not just to the last one.
    game.frame(0.1);
}

void WorkersGame::release() {
    _held->OnTouchUp(above(_finger));
    // Four more frames follow the touch, so what the drop sets off has had 0.4 seconds when this
    // returns.
    pass(0.4);
}

void WorkersGame::drag(WorkerInstanceBase& worker, std::initializer_list<GridVector> cells) {
    hold(worker);
    for (const GridVector cell : cells) move(cell);
    release();
}
