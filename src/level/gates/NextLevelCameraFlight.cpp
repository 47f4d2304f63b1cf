#include "level/gates/NextLevelCameraFlight.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "engine/scene/prefab.h"
#include "engine/world/world_view.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/MiningGameMessages.h"
#include "level/gates/FogService.h"
#include "level/grid/LevelGridState.h"
#include "level/layout/LevelKit.h"
#include "level/layout/LevelLayout.h"
#include "level/layout/LevelScenery.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/api/WorldUIMessages.h"
#include "presentation/camera/CameraController.h"

// The clouds are placed this many rows in front of the row that the camera looks at, so that the landmark above them is
// in the middle of the screen.
static constexpr float rowsToMiddle = 6;

// Returns the position at which clouds hide the whole level while the camera looks at this row.
static Vec3 aboveRow(float row, const WorldView& camera) {
    constexpr float nearer = 16;
    return camera.inFrontOf({3, 0, row - rowsToMiddle}, nearer);
}

static SceneObject& showFromNearBy(const Scenery& land, SceneObject& parent, Vec3 place, std::string_view clouds) {
    SceneObject& sky = land.ShowSky(parent, place, land);
    sky.setLocalScale({1.4f, 1.4f, 1.4f});
    land.ColourClouds(spawn(clouds, parent.scope(), &sky));
    return sky;
}

NextLevelCameraFlight::NextLevelCameraFlight() {
    on([this](const PlayEndLevelCelebrationEvent&) { MakeNextLand(); });
    on([this](const CameraInCloudsEvent& clouds) { ShowNextLand(*clouds.Camera); });
    on([this](const StoppedEndLevelCelebrationEvent&) {
        if (_nextLand) _nextLand->destroy();
    });
    on([this](const ArrivedInNextLevelEvent&) { run(Arrive()); });
}

// Spawns the next level's scenery early, so that its models have time to load while the camera flies over the gate.
void NextLevelCameraFlight::MakeNextLand() {
    constexpr float outOfSight = 200;
    const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>();
    const LevelLayout* level = levels.GetLevel(_campaignProgress->CurrentMainLevelId());
    if (!level || !_levelKit->Background) return;
    _next = Scenery::Behind(*level, levels);
    _nextLand = &showFromNearBy(_next, *_levelKit->Background, {3, 0, outOfSight}, "levels/lands/CloudSea");
}

void NextLevelCameraFlight::ShowNextLand(WorldView& camera) {
    if (!_nextLand) return;
    _next.Colour(camera);
    _nextLand->setPosition(aboveRow(camera.seenInTheMiddle().z, camera));
}

// Flies the camera down to the new level. The flight starts at most a few rows beyond the last gate, so that the
// scenery of the following level stays out of view. Floating views are hidden until the camera has landed, to prevent
// accidental taps.
Task<> NextLevelCameraFlight::Arrive() {
    constexpr int furthest = 25;
    constexpr double secondsOfRest = 0.9, secondsDown = 2;
    const auto* land = _levelKit->Background->getBelow<LevelScenery>();
    const std::vector<GridVector>& gates = _levelGridState->AllGatePositions();
    if (!land || gates.empty()) co_return;
    const float row = float(std::min(gates.back().z, furthest)) + rowsToMiddle;
    SceneObject& sky =
        showFromNearBy(*land, *_levelKit->Background, aboveRow(row, *_camera->WorldCamera), "levels/lands/Fog");
    publish(UpdateWorldUIVisuabilityEvent{.AllowedViewZPos = 0});
    publish(PanCameraBackEvent{.FromRow = row, .Delay = secondsOfRest, .Seconds = secondsDown});
    co_await until([this] { return !_camera->IsMoving(); });
    sky.destroy();
    publish(UpdateWorldUIVisuabilityEvent{.ForceShow = true});
    _fogService->PlaceFog();  // hides the floating views in the fog, if the level has any
}
