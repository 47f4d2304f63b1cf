#pragma once
#include "engine/data/fields.h"
#include "engine/math/math.h"

// How a world is seen and lit. A scene file gives these values; any of them may change at any time.

// Looks down on the ground at a slant, without perspective. The place of the ground at this column and row is in the
// middle of the picture.
struct Camera {
    float column = 3, row = 8, tilt = 50, halfHeight = 9.5f;
    FIELDS(column, row, tilt, halfHeight)
    friend bool operator==(const Camera&, const Camera&) = default;
};

// Looks at a few things from near by, without perspective: a ball of this radius around the middle fills the picture.
struct CloseUpCamera {
    Vec3 middle{0, 0.7f, 0};
    float radius = 1, tilt = 12;  // with a tilt of 0, the camera looks straight ahead
    FIELDS(middle, radius, tilt)
    friend bool operator==(const CloseUpCamera&, const CloseUpCamera&) = default;
};

struct Light {
    Vec3 direction{0, 1, 0}, shadowDirection{0, 1, 0};  // towards the light
    Color key, sky, bounce, haze;
    float skyStrength = 0.4f, bounceStrength = 0.4f, rimStrength = 0.4f, shadowStrength = 0.8f;
    Vec2 hazeRows{100, 200};       // the world fades into haze from the first to the second row
    Color pale;                    // the colour into which things fade to both sides of the road
    Vec2 paleColumns{1e6f, 2e6f};  // things fade between these two distances from the road's middle; by default nowhere
    float paleMiddle = 3;
    Color movingShadow, contact;  // shadows of moving things and contact shadows multiply the ground by these
    FIELDS(direction, shadowDirection, key, sky, bounce, haze, skyStrength, bounceStrength, rimStrength, shadowStrength,
           hazeRows, pale, paleColumns, paleMiddle, movingShadow, contact)
    // The shadow direction, scaled so that it rises by 1. A direction that rises by less than 0.1 counts as if it rose
    // by 0.1.
    Vec3 shadowSlant() const { return shadowDirection / (shadowDirection.y > 0.1f ? shadowDirection.y : 0.1f); }
    friend bool operator==(const Light&, const Light&) = default;
};

struct Ground {
    Color tileA, tileB, seam, bank;
    float seamStrength = 0;
    FIELDS(tileA, tileB, seam, bank, seamStrength)
    friend bool operator==(const Ground&, const Ground&) = default;
};

// Tells where places of the world are seen on a surface of some size. Places on the surface are measured in pixels from
// its lower left corner.
class View {
public:
    View() = default;
    View(const Camera& camera, int width, int height);

    Vec2 toScreen(Vec3 place) const;
    float depth(Vec3 place) const { return dot(place, forward); }
    Ray ray(Vec2 screenPoint) const;
    // Returns the size of a canvas unit in pixels, on a surface of this size. Outlines are measured in canvas units. In
    // a wide window the unit depends on the height, as the size of things does.
    static float canvasUnit(int width, int height);

    float scale = 1;  // pixels for a unit of the world
    Vec3 up, forward;
    Vec2 center;  // the pixel where the world's origin is seen
};
