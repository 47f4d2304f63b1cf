#pragma once
#include "engine/scene/scene.h"

class CanvasGroup;
class Graphic;
struct ObjectPose;

// A scene object that clips move around the place where it rests. What others do to it meanwhile moves that place.
class MovedObject {
public:
    explicit MovedObject(SceneObject* object);
    void show(const ObjectPose& pose);

private:
    struct Look {
        Vec3 at;  // of a rectangle, its anchored position
        Quat rotation;
        Vec3 scale;
        Color color;  // of a group, only the opacity
    };
    Look look() const;

    Ref<SceneObject> _object;
    Ref<CanvasGroup> _group;
    Ref<Graphic> _graphic;  // where there is no group
    Look _rest, _shown;
};
