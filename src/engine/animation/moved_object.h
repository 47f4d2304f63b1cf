#pragma once
#include "engine/scene/scene.h"

class CanvasGroup;
class Graphic;
struct ObjectPoseOffset;

// A scene object that is animated by clips, relative to its resting pose. If other code moves the object, its new
// position becomes the resting one; the same applies to its rotation, scale and colour.
class MovedObject {
public:
    explicit MovedObject(SceneObject* object);
    void show(const ObjectPoseOffset& pose);

private:
    struct Look {
        Vec3 at;  // the object's local position; for a rectangle, its anchored position
        Quat rotation;
        Vec3 scale;
        Color color;  // for a canvas group, only the alpha is used
    };
    Look look() const;

    Ref<SceneObject> _object;
    Ref<CanvasGroup> _group;
    Ref<Graphic> _graphic;  // only set if the object has no group
    Look _rest, _shown;
};
