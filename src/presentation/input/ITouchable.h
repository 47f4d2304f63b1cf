#pragma once
#include "core/types/LevelObjectTypes.h"
#include "engine/math/math.h"

// Things in the world that the finger can touch. Each Collider of theirs, also one below them, lies on a layer that
// InputSettings names. They hear of the finger as a ray from the camera.
class ITouchable {
public:
    virtual WorldSpaceTouchableTypes TouchableType() const = 0;  // one kind
    virtual bool CanBeTouchedByPlayer() const = 0;
    virtual void OnTouchDown(const Ray& touchInputRay) = 0;
    virtual void OnTouchUp(const Ray& touchInputRay) = 0;  // not when the finger has moved on, and scrolls

protected:
    ~ITouchable() = default;
};

// Follows the finger, once that has moved too far for a tap, in each frame until it is lifted. Who has not heard of a
// drag by then was tapped.
class IDraggable : public ITouchable {
public:
    virtual void OnDragUpdate(const Ray& touchInputRay) = 0;
};

// A finger that moves may enter and leave it.
class ISwipeable : public ITouchable {};
