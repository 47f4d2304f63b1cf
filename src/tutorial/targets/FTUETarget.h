#pragma once
#include <optional>

#include "core/application/FromLevel.h"
#include "engine/data/content.h"
#include "engine/scene/scene.h"

class WorldView;

// Something that a step or a reminder points at: an element of the interface, or a thing in the level. A kind of target
// says how it is found; this class says where it is on the screen, in pixels.
class FTUETarget : public Living {
public:
    virtual SceneObject* GetTargetObject() = 0;  // chooses the object anew with each call; null when there is none
    virtual std::string GetFriendlyDisplayName() const;
    virtual std::optional<Vec3> PlaceInLevel();  // where the camera must look to show the target
    bool IsInSight();                            // whether it is in view and not under the HUD's trays
    Rectangle* GetTargetRectangle();             // null for a thing in the level
    Vec2 GetScreenTargetPos();                   // where to tap it; (0, 0) when there is none

    // Returns the chosen object. While the target is shown, the choice stays until the object goes or is switched off,
    // as pooled models are.
    SceneObject* Found();
    void ChooseAgain();
    void Forget();                         // forgets the chosen object and its size
    std::optional<Vec2> ScreenPosition();  // the place of the target's middle
    std::optional<Rect> ScreenArea();

private:
    Ref<SceneObject> _found, _measured;
    Vec2 _size;  // a model's size, measured only once: after a drag, its bounds may still be where it was drawn last
};

const WorldView* WorldCamera();  // null if there is no camera
bool IsOnScreen(Vec2 point);
bool IsInViewOfCamera(Vec3 place);
bool IsClearOfHud(Vec3 place);  // false also for a place that is out of view
