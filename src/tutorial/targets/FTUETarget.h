#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "engine/data/content.h"
#include "engine/scene/scene.h"

class WorldView;

// Something that a step or a reminder points at: an element of the interface, or a thing in the level. Derived classes
// choose the object. This class says where the object is on the screen, in pixels.
class FTUETarget : public LivingObject {
public:
    virtual SceneObject* GetTargetObject() = 0;  // chooses the object anew with each call; null when there is none
    virtual std::string GetFriendlyDisplayName() const;
    virtual std::optional<Vec3> PlaceInLevel();  // where the camera must look to show the target
    bool IsInSight();                            // whether the target is in view and not under the HUD's trays
    Rectangle* GetTargetRectangle();             // null for a thing in the level
    Vec2 GetScreenTargetPos();                   // where to tap the target; (0, 0) when there is none

    // Returns the chosen object. The choice stays until the object goes or is switched off, as pooled models are.
    SceneObject* Found();
    void ChooseAgain();
    void Forget();                         // forgets the chosen object and its size
    std::optional<Vec2> ScreenPosition();  // the place of the target's middle
    std::optional<Rect> ScreenArea();

private:
    Ref<SceneObject> _found, _measured;
    Vec2 _size;  // a model is measured only once, as its bounds may be out of date after a drag
};

const WorldView* WorldCamera();  // null if there is no camera
bool IsOnScreen(Vec2 point);
bool IsInViewOfCamera(Vec3 place);
bool IsClearOfHud(Vec3 place);  // false also for a place that is out of view
