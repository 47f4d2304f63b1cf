#pragma once
#include "core/types/GridVector.h"
#include "engine/scene/scene.h"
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

// Shows a magic obstacle: it holds the look of its Wumble's bell, and the button over that.
class MetaObstacleModel : public Component {
public:
    void SpawnVisualElement(GridVector idPos, const std::string& visualAddress);  // nothing without an address
    void UpdateVisual(const MetaObstacleInstance& obstacle);
    void Return();
    IMetaObstacleView* MetaObstacleView() const { return _view.get(); }

protected:
    Ref<CreateWorldUITracker> metaObstacleUITracker;

private:
    void OnTriggerActivatePopup();

    GridVector _pos;
    PooledInstance _visualModel;
    Ref<WorldUITrackingFactory> _worldUITrackingFactory;
    Ref<IMetaObstacleView> _view;
};
