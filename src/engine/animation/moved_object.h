#pragma once
#include "engine/scene/scene.h"

class CanvasGroup;
class Graphic;
struct ObjectPoseOffset;

// A scene object that clips move around the place where it rests. Other code that moves the object moves that place.
class MovedObject {
public:
    explicit MovedObject(SceneObject* object);
    void show(const ObjectPoseOffset& pose);

private:
    struct Look {
        Vec3 at;  // the object's local position; for a rectangle, its anchored position
        Quat rotation;
        Vec3 scale;
        Color color;  // for a group, only the opacity counts
    };
    Look look() const;

    Ref<SceneObject> _object;
    Ref<CanvasGroup> _group;
    Ref<Graphic> _graphic;  // only if the object has no group
    Look _rest, _shown;
};
