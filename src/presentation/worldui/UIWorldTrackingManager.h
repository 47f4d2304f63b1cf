#pragma once
#include "engine/base/scope.h"
#include "engine/canvas/canvas.h"

class CameraController;
class FloatingLayer;
class IToggleableView;
class MakesWay;

// Whether the object that a UI element floats above can move (NonStatic) or not (Static).
ENUM(TrackedState, Static, NonStatic)

struct TrackedUI {
    enum TrackedState TrackedState = TrackedState::Static;
    Ref<SceneObject> WorldSpaceTransform;  // the object that the element floats above
    Ref<Rectangle> UIRect;
    Ref<IToggleableView> ToggleableView;  // null if the element has no such view
    std::vector<Ref<MakesWay>> Parts;     // parts of the element that move out of the way of the UI; often none
    Vec3 LastPosition;
    double PlacedUntil = 0;  // until this game time, the element is repositioned in every frame, even if nothing moves
};

// Positions the UI elements that float above level objects.
class UIWorldTrackingManager : public Component {
public:
    Ref<SceneObject> worldUIParent;  // the parent of all elements, or of their layers
    Ref<Canvas> WorldCanvas;
    std::vector<TrackedUI> Elements;  // the elements in use

    SceneObject& LayerOf(const std::string& view) const;
    TrackedUI* Find(const Rectangle* element);
    void UpdatePosition(TrackedUI& element) const;
    // Repositions the element now, and in every frame for the next half second.
    void ForceUpdatePosition(TrackedUI& element) const;

protected:
    void Awake() override;
    void LateUpdate() override;

private:
    Inject<CameraController> _cameraController;
    std::vector<FloatingLayer*> _layers;  // from back to front
    Vec3 _lastCameraPosition;
    bool _screenChanged = false;
    size_t _lastCount = 0;
};
