#pragma once
#include "engine/scene/scene.h"
#include "level/api/LevelViews.h"
#include "presentation/effects/animators/AnimatorTriggerController.h"

class CreateWorldUITracker;
class DynamicMonoManager;
class WorldUITrackingFactory;

// Shows the launcher: its look, which recoils when a box leaves, and the timer that floats over it.
class SpawnerModel : public Component {
public:
    void Init(WorldUITrackingFactory* views);  // `views` is null where there is no interface.
    void SetVisualModel(DynamicMonoManager* visual);
    void PlayShootAnimation(bool reset);

    ISpawnerView* SpawnerUI() const { return _spawnerView.get(); }

protected:
    Ref<CreateWorldUITracker> spawnerUITracker;

private:
    Ref<ISpawnerView> _spawnerView;
    AnimatorTriggerController _animatorTriggerController;
};
