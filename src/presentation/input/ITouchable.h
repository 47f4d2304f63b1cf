#pragma once
#include "core/types/LevelObjectTypes.h"
#include "engine/math/math.h"

// An object in the world that the player can touch. Its Colliders, including those of child objects, must be on the
// layers in InputSettings. Touches are passed on as rays from the camera.
class ITouchable {
public:
    virtual WorldSpaceTouchableTypes TouchableType() const = 0;  // returns a single type, not a mask
    virtual bool CanBeTouchedByPlayer() const = 0;
    virtual void OnTouchDown(const Ray& touchInputRay) = 0;
    // Not called if the touch turns into a scroll. But an ISwipeable gets this call when the finger leaves it.
    virtual void OnTouchUp(const Ray& touchInputRay) = 0;

protected:
    ~ITouchable() = default;
};

// An object that the player can drag. OnDragUpdate is called in each frame once the finger has moved too far for a tap.
// If OnTouchUp is called without any OnDragUpdate, the touch counts as a tap.
class IDraggable : public ITouchable {
public:
    virtual void OnDragUpdate(const Ray& touchInputRay) = 0;
};

// An object that a swiping finger can enter and leave.
class ISwipeable : public ITouchable {};
