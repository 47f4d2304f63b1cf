#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/layout/LevelScenery.h"

class CameraController;
class CampaignProgress;
class ConfigService;
class FogService;
class LevelGridState;
class LevelKit;
class SceneObject;
class WorldView;

// Shows the camera flight above the clouds from one level to the next. Behind the last gate, the next level's landmark
// appears among the clouds, in that level's lighting. Then the camera descends to the next level.
class NextLevelCameraFlight : public LivingObject {
public:
    NextLevelCameraFlight();

private:
    void MakeNextLand();
    void ShowNextLand(WorldView& camera);
    Task<> Arrive();

    Inject<CameraController> _camera;
    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<LevelKit> _levelKit;
    Inject<LevelGridState> _levelGridState;
    Inject<FogService> _fogService;
    Scenery _next;
    Ref<SceneObject> _nextLand;  // the next level's sky, kept off-screen until the camera is in the clouds
};
