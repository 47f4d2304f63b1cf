#pragma once
#include "core/types/GridVector.h"
#include "engine/scene/scene.h"
#include "level/api/ActivationViews.h"
#include "presentation/api/WorldSpaceViews.h"
#include "presentation/assets/PooledInstance.h"

class CreateWorldUITracker;
class WorldUITrackingFactory;
struct MetaObstacleInstance;

// The button over a magic obstacle.
class IMetaObstacleView : public IWorldSpaceUIInterpreter {
public:
    virtual void SetUIVisuals(Callback<> onTriggerButton) = 0;
    virtual void UpdateVisuals(const MetaObstacleInstance& obstacle) = 0;

protected:
    ~IMetaObstacleView() = default;
};

// The model of a magic obstacle: a bell with a button over it. Tapping the bell does the same as tapping the button,
// even while the bell is out of reach.
class MetaObstacleModel : public Component, public IActivatableModel {
public:
    // Shows nothing if `visualAddress` is empty.
    void SpawnVisualElement(GridVector idPos, const std::string& visualAddress);
    void UpdateVisual(const MetaObstacleInstance& obstacle);
    void Return();
    IMetaObstacleView* MetaObstacleView() const { return _view.get(); }
    void PressFloatingView() override;
    bool AnswersTouch() const override { return bool(_visualModel); }

protected:
    Ref<CreateWorldUITracker> metaObstacleUITracker;

private:
    GridVector _pos;
    PooledInstance _visualModel;
    Ref<WorldUITrackingFactory> _worldUITrackingFactory;
    Ref<IMetaObstacleView> _view;
};
