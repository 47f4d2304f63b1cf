#pragma once
#include "engine/base/scope.h"
#include "engine/canvas/canvas.h"

class CameraController;
class FloatingLayer;
class IToggleableView;
class MakesWay;

// What moves an element on the screen: only the camera, or also the object that it floats over.
ENUM(TrackedState, Static, NonStatic)

struct TrackedUI {
    enum TrackedState TrackedState = TrackedState::Static;
    Ref<SceneObject> WorldSpaceTransform;  // what it floats over
    Ref<Rectangle> UIRect;
    Ref<IToggleableView> ToggleableView;  // not all have one
    std::vector<Ref<MakesWay>> Parts;     // one for each of its states, or none
    Vec3 LastPosition;
    double PlacedUntil = 0;  // in every frame before this time, whatever moves
};

// Keeps the elements that float over a level where their objects are seen.
class UIWorldTrackingManager : public Component {
public:
    Ref<SceneObject> worldUIParent;  // they all hang here, in its layers if it has any
    Ref<Canvas> WorldCanvas;
    std::vector<TrackedUI> Elements;  // those in use

    SceneObject& LayerOf(const std::string& view) const;
    TrackedUI* Find(const Rectangle* element);
    void UpdatePosition(TrackedUI& element) const;
    void ForceUpdatePosition(TrackedUI& element) const;  // now, and for half a second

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
