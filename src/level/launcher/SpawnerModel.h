#pragma once
#include "engine/scene/scene.h"
#include "level/api/LevelViews.h"
#include "presentation/effects/animators/AnimatorTriggerController.h"

class CreateWorldUITracker;
class DynamicMonoManager;
class WorldUITrackingFactory;

// Shows the launcher, its recoil when a box is launched, and the timer that floats above it.
class SpawnerModel : public Component {
public:
    void Init(WorldUITrackingFactory* views);  // `views` is null if there is no UI.
    void SetVisualModel(DynamicMonoManager* visual);
    void PlayShootAnimation(bool reset);

    ISpawnerView* SpawnerUI() const { return _spawnerView.get(); }

protected:
    Ref<CreateWorldUITracker> spawnerUITracker;

private:
    Ref<ISpawnerView> _spawnerView;
    AnimatorTriggerController _animatorTriggerController;
};
