#pragma once
#include "engine/scene/scene.h"
#include "engine/world/look.h"

class ModelLibrary;
class RenderTarget;

// A camera on the world. It looks the way its object does, downwards: "rotation": [50, 0, 0]. If several are enabled,
// the one that was switched on last counts.
class WorldView : public Component {
public:
    // Draws all that is seen: the world (or, without a view, the colour of its haze), the interface, and the few things
    // in front of the interface. Returns false if nothing has changed since the last time.
    static bool drawAll(const RenderTarget& screen);
    // Tells the world how long the last frame has taken, without the time that it waited; see DynamicResolution.
    static void hearFrameTime(double seconds);
    static float resolutionScale();  // how many pixels the picture has for each pixel of the screen, in each direction
    static float detail();           // the detail of the world's models; small pictures need less

    Light light;
    Ground ground;
    float halfHeight = 9.5f;  // units of the world from the middle to the top
    float halfWidth = 0;      // at least this many units are seen to each side of the middle, even in a narrow window
    // A value above 1 enlarges the middle of the picture. Set this while a zoom moves, and halfHeight only at its end,
    // as each new halfHeight has all that stands still drawn anew. The object's scale enlarges the picture, too.
    float magnification = 1;

    float shownHalfHeight() const;
    float shownMagnification() const;
    Vec2 toScreen(Vec3 place) const;
    Ray ray(Vec2 screenPoint) const;  // the ray begins at its point nearest to the camera
    Vec3 seenInTheMiddle() const;     // the point of the ground in the middle of the picture
    // Returns the place that is seen at the same point of the picture, but `distance` units nearer to the camera.
    Vec3 inFrontOf(Vec3 place, float distance) const;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    View view() const;
};

// The models and clips of content/models/, read when first needed.
ModelLibrary& modelLibrary();
