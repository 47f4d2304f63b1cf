#pragma once
#include "engine/scene/scene.h"
#include "engine/world/look.h"

class ModelLibrary;
class RenderTarget;

// The world's camera. It looks along its object's forward axis, which must point down but not sideways, as in
// "rotation": [50, 0, 0]. If several cameras are enabled, the most recently enabled one is used.
class WorldView : public Component {
public:
    // Draws the whole frame: the world (or, without a WorldView, just its haze colour), the interface, and the things
    // in front of the interface. Returns whether anything was drawn on `screen`.
    static bool drawAll(const RenderTarget& screen);
    // Reports how long a frame took, not counting waiting time; see DynamicResolution.
    static void hearFrameTime(double seconds);
    static float resolutionScale();  // the width and height of the world's picture, relative to the screen's
    static float detail();           // the tessellation detail of the world's models; small pictures need less

    Light light;
    Ground ground;
    float halfHeight = 9.5f;  // half the height of the view, in world units
    float halfWidth = 0;      // half the minimum width of the view, in world units; matters in narrow windows
    // The zoom factor: a value above 1 enlarges the middle of the picture. Animate a zoom with this, and set halfHeight
    // only at the end, because each new halfHeight redraws all static things. The object's scale multiplies this
    // factor.
    float magnification = 1;

    float shownHalfHeight() const;
    float shownMagnification() const;
    Vec2 toScreen(Vec3 place) const;
    Ray ray(Vec2 screenPoint) const;  // the ray starts at the camera's depth, because the view is orthographic
    Vec3 seenInTheMiddle() const;     // the point of the ground in the middle of the picture
    // Returns `place`, moved `distance` units towards the camera. It still appears at the same point of the picture.
    Vec3 inFrontOf(Vec3 place, float distance) const;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    View view() const;
};

// Returns the library of all models and clips. It is loaded on first use.
ModelLibrary& modelLibrary();
