#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "engine/data/content.h"
#include "engine/scene/scene.h"

class WorldView;

// Something that a tutorial step or reminder points at: a UI element, or an object in the level. Derived classes choose
// the object. This class finds its position on the screen, in pixels.
class FTUETarget : public LivingObject {
public:
    virtual SceneObject* GetTargetObject() = 0;  // chooses the object again on each call; null if there is none
    virtual std::string GetFriendlyDisplayName() const;
    virtual std::optional<Vec3> PlaceInLevel();  // the world position that the camera must show, if any
    bool IsInSight();                            // false if PlaceInLevel is off-screen or covered by the HUD
    Rectangle* GetTargetRectangle();             // null if there is no target, or it is not a UI element
    Vec2 GetScreenTargetPos();                   // where to tap the target; (0, 0) if there is none

    // Returns the chosen object, or null. The choice is cached until the object is destroyed or deactivated.
    SceneObject* Found();
    void ChooseAgain();
    void Forget();                         // forgets the chosen object and its size
    std::optional<Vec2> ScreenPosition();  // the centre of the target
    std::optional<Rect> ScreenArea();

private:
    Ref<SceneObject> _found, _measured;
    Vec2 _size;  // in pixels; a model is measured only once, because its bounds may be stale after a drag
};

const WorldView* WorldCamera();  // null if there is no camera
bool IsOnScreen(Vec2 point);
bool IsInViewOfCamera(Vec3 place);
bool IsClearOfHud(Vec3 place);  // also false if the place is out of view
