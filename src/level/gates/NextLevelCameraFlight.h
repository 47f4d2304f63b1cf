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

// Shows the flight from one level to the next, above the clouds. Behind the last gate, the camera finds the landmark of
// the next level in the clouds, in the light of that level's land. Then the camera comes down to the next level.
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
    Ref<SceneObject> _nextLand;  // the sky of the next land, out of sight until the camera is in the clouds
};
