#pragma once
#include "engine/data/fields.h"
#include "engine/math/math.h"

// How a world is seen and lit. A scene file gives these values; any of them may change at any time.

// Looks down on the ground at a slant, without perspective. Column and row are those of the ground.
struct Camera {
    float column = 3, row = 8, tilt = 50, halfHeight = 9.5f;
    FIELDS(column, row, tilt, halfHeight)
    friend bool operator==(const Camera&, const Camera&) = default;
};

// Looks at a few things from near by, without perspective: a ball of this radius around the middle fills the picture.
struct CloseUp {
    Vec3 middle{0, 0.7f, 0};
    float radius = 1, tilt = 12;  // 0 looks straight ahead
    FIELDS(middle, radius, tilt)
    friend bool operator==(const CloseUp&, const CloseUp&) = default;
};

struct Light {
    Vec3 direction{0, 1, 0}, shadowDirection{0, 1, 0};  // towards the light
    Color key, sky, bounce, haze;
    float skyStrength = 0.4f, bounceStrength = 0.4f, rimStrength = 0.4f, shadowStrength = 0.8f;
    Vec2 hazeRows{100, 200};  // between them all fades into haze
    Color pale;               // and into this colour to both sides of the road, between these distances from its middle
    Vec2 paleColumns{1e6f, 2e6f};  // unless told, nowhere: what is shown apart from the road may stand anywhere
    float paleMiddle = 3;
    Color movingShadow, contact;  // what the ground is multiplied by
    FIELDS(direction, shadowDirection, key, sky, bounce, haze, skyStrength, bounceStrength, rimStrength, shadowStrength,
           hazeRows, pale, paleColumns, paleMiddle, movingShadow, contact)
    // The shadow direction, made so long that it rises by 1. A light that lies lower than 0.1 counts as if it did not.
    Vec3 shadowSlant() const { return shadowDirection / (shadowDirection.y > 0.1f ? shadowDirection.y : 0.1f); }
    friend bool operator==(const Light&, const Light&) = default;
};

struct Ground {
    Color tileA, tileB, seam, bank;
    float seamStrength = 0;
    FIELDS(tileA, tileB, seam, bank, seamStrength)
    friend bool operator==(const Ground&, const Ground&) = default;
};

// A camera's picture on a surface of some size. Its points count in pixels from the lower left corner.
class View {
public:
    View() = default;
    View(const Camera& camera, int width, int height);

    Vec2 toScreen(Vec3 place) const;
    float depth(Vec3 place) const { return dot(place, forward); }
    Ray ray(Vec2 screenPoint) const;
    // Pixels of the interface's unit on a surface of this size. Lines go by it: in a wide window, things are as large
    // as in an upright one of the same height.
    static float canvasUnit(int width, int height);

    float scale = 1;  // pixels a unit
    Vec3 up, forward;
    Vec2 center;  // what toScreen adds
};
