#pragma once
#include "core/types/LevelObjectTypes.h"
#include "engine/math/math.h"

// A thing in the world that the finger can touch. All its Colliders, also those below it, lie on layers that
// InputSettings names. The thing hears of the finger as a ray from the camera.
class ITouchable {
public:
    virtual WorldSpaceTouchableTypes TouchableType() const = 0;  // returns a single kind, not a mask
    virtual bool CanBeTouchedByPlayer() const = 0;
    virtual void OnTouchDown(const Ray& touchInputRay) = 0;
    virtual void OnTouchUp(const Ray& touchInputRay) = 0;  // not called if the finger has moved on to scroll the level

protected:
    ~ITouchable() = default;
};

// A thing that the finger can drag. OnDragUpdate follows the finger once it has moved too far for a tap. If OnTouchUp
// comes without an OnDragUpdate before it, that counts as a tap.
class IDraggable : public ITouchable {
public:
    virtual void OnDragUpdate(const Ray& touchInputRay) = 0;
};

// A thing that a moving finger may enter and leave.
class ISwipeable : public ITouchable {};
