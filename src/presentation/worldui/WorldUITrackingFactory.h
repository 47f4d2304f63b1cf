#pragma once
#include <map>

#include "presentation/api/WorldSpaceViews.h"
#include "presentation/api/WorldUIMessages.h"
#include "presentation/worldui/CreateWorldUITracker.h"
#include "presentation/worldui/UIWorldTrackingManager.h"

class ConfigService;
struct PlayEndLevelCelebrationEvent;

// Makes the elements that float over the things of a level, lets them follow these things, and keeps returned elements
// for later use:
//
//     _view = _uiFactory->CreateWorldUITracking<IObstacleView>(_tracker.get(), TrackedState::Static);
//     …
//     _uiFactory->ReturnWorldUI(_view->RectTransform());
class WorldUITrackingFactory : public LivingObject {
public:
    WorldUITrackingFactory();

    // Returns the view of a new element; null if the tracker names no element, or if the element has no such view.
    template <class View>
    View* CreateWorldUITracking(const CreateWorldUITracker* trackingData, TrackedState state) {
        Rectangle* element = Attach(trackingData, state);
        View* view = element ? element->object().getBelow<View>() : nullptr;
        if (view) view->SetRectTransform(element);
        ShowFog(element);
        return view;
    }
    void ReturnWorldUI(Rectangle* element);
    void ForceUpdatePosition(Rectangle* element);  // places the element in each frame of the next half second

private:
    void SetupFactory();
    Rectangle* Attach(const CreateWorldUITracker* trackingData, TrackedState state);
    TrackedUI CreateNewUI(const std::string& address);
    void UpdateCameraActive(bool active);
    void UpdateWorldUITrackingVisability(const UpdateWorldUIVisuabilityEvent& message);
    void ShowFog(const Rectangle* element);
    void ShowFog(const TrackedUI& element) const;
    void DisableUI(const PlayEndLevelCelebrationEvent& message);

    Ref<UIWorldTrackingManager> _manager;
    std::map<std::string, std::vector<TrackedUI>> _pooled;  // returned elements, by the address of their prefab
    UpdateWorldUIVisuabilityEvent _fog{.ForceShow = true};

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<CameraController> _cameraController;
};
