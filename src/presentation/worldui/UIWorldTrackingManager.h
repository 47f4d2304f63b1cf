#pragma once
#include "engine/base/scope.h"
#include "engine/canvas/canvas.h"

class CameraController;
class FloatingLayer;
class IToggleableView;
class MakesWay;

// Says what moves an element on the screen: only the camera, or also the object that the element floats over.
ENUM(TrackedState, Static, NonStatic)

struct TrackedUI {
    enum TrackedState TrackedState = TrackedState::Static;
    Ref<SceneObject> WorldSpaceTransform;  // the object that the element floats over
    Ref<Rectangle> UIRect;
    Ref<IToggleableView> ToggleableView;  // empty for an element without such a view
    std::vector<Ref<MakesWay>> Parts;     // the parts of the element that make way; often none
    Vec3 LastPosition;
    double PlacedUntil = 0;  // until this time, the element is placed in every frame, even if nothing moves
};

// Places the elements that float over a level, each at the point of the screen where its object is seen.
class UIWorldTrackingManager : public Component {
public:
    Ref<SceneObject> worldUIParent;  // holds all elements, in its layers if it has any
    Ref<Canvas> WorldCanvas;
    std::vector<TrackedUI> Elements;  // the elements in use

    SceneObject& LayerOf(const std::string& view) const;
    TrackedUI* Find(const Rectangle* element);
    void UpdatePosition(TrackedUI& element) const;
    // Places the element now, and in each frame of the next half second.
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
