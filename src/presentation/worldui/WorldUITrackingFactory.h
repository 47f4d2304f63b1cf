#pragma once
#include <map>

#include "engine/base/log.h"
#include "presentation/api/WorldSpaceViews.h"
#include "presentation/api/WorldUIMessages.h"
#include "presentation/worldui/CreateWorldUITracker.h"
#include "presentation/worldui/UIWorldTrackingManager.h"

class ConfigService;
struct PlayEndLevelCelebrationEvent;

// Creates the UI elements that float above level objects and follow them. Returned elements are pooled:
//
//     _view = _uiFactory->CreateWorldUITracking<IObstacleView>(_tracker.get(), TrackedState::Static);
//     …
//     _uiFactory->ReturnWorldUI(_view->RectTransform());
class WorldUITrackingFactory : public LivingObject {
public:
    WorldUITrackingFactory();

    // Creates an element, or reuses a pooled one, and returns its view. The result is null if, for example, the tracker
    // names no prefab. If the element has no such view, the result is also null, and an error is logged.
    template <class View>
    View* CreateWorldUITracking(const CreateWorldUITracker* trackingData, TrackedState state) {
        Rectangle* element = Attach(trackingData, state);
        View* view = element ? element->object().getBelow<View>() : nullptr;
        if (view) view->SetRectTransform(element);
        if (element && !view) logError("'{}' has no {}", element->object().name, typeName<View>());
        ShowFog(element);
        return view;
    }
    void ReturnWorldUI(Rectangle* element);
    // Repositions the element now, and in every frame for the next half second.
    void ForceUpdatePosition(Rectangle* element);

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
    std::map<std::string, std::vector<TrackedUI>> _pooled;  // unused elements, by prefab address
    UpdateWorldUIVisuabilityEvent _fog{.ForceShow = true};

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<CameraController> _cameraController;
};
