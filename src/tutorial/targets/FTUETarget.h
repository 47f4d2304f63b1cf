#pragma once
#include <optional>

#include "core/application/FromLevel.h"
#include "engine/data/content.h"
#include "engine/scene/scene.h"

class WorldView;

// What a step or a reminder points at: an element of the interface, or a thing in the level. A kind of target says how
// it is found; this knows where that is on the screen, in pixels.
class FTUETarget : public Living {
public:
    virtual SceneObject* GetTargetObject() = 0;  // chosen anew with each call; null when there is none
    virtual std::string GetFriendlyDisplayName() const;
    virtual std::optional<Vec3> PlaceInLevel();  // where the camera must look for it to be seen
    bool IsInSight();                            // not out of view, nor under the HUD's trays
    Rectangle* GetTargetRectangle();             // null for a thing in the level
    Vec2 GetScreenTargetPos();                   // where to tap it; (0, 0) when there is none

    // While it is shown, the choice stays until the object goes or is switched off, as pooled models are.
    SceneObject* Found();
    void ChooseAgain();
    void Forget();                         // its size, too
    std::optional<Vec2> ScreenPosition();  // of its middle
    std::optional<Rect> ScreenArea();

private:
    Ref<SceneObject> _found, _measured;
    Vec2 _size;  // of a model, which is measured once: where it was drawn last may be elsewhere after a drag
};

const WorldView* WorldCamera();  // null where there is none
bool IsOnScreen(Vec2 point);
bool IsInViewOfCamera(Vec3 place);
bool IsClearOfHud(Vec3 place);  // and in view
