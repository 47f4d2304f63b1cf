#pragma once
#include "engine/data/fields.h"
#include "engine/math/math.h"

// The camera, light and ground settings of a world. They may change at any time.

// An orthographic camera that looks down at the ground. `column` and `row` are the ground point in the middle of the
// picture; `tilt` is the angle below the horizon, in degrees.
struct Camera {
    float column = 3, row = 8, tilt = 50, halfHeight = 9.5f;
    FIELDS(column, row, tilt, halfHeight)
    friend bool operator==(const Camera&, const Camera&) = default;
};

// An orthographic camera for close-ups. A sphere of `radius` around `middle` just fits into the picture.
struct CloseUpCamera {
    Vec3 middle{0, 0.7f, 0};
    float radius = 1, tilt = 12;  // `tilt` is the angle below the horizon, in degrees
    FIELDS(middle, radius, tilt)
    friend bool operator==(const CloseUpCamera&, const CloseUpCamera&) = default;
};

struct Light {
    Vec3 direction{0, 1, 0}, shadowDirection{0, 1, 0};  // towards the light
    Color key, sky, bounce, haze;
    float skyStrength = 0.4f, bounceStrength = 0.4f, rimStrength = 0.4f, shadowStrength = 0.8f;
    Vec2 hazeRows{100, 200};       // the world fades into haze between these two rows
    Color pale;                    // the colour that the world fades to on both sides of the road
    Vec2 paleColumns{1e6f, 2e6f};  // distances from the road's middle where this fade starts and ends; default: off
    float paleMiddle = 3;
    Color movingShadow, contact;  // shadow colours: for moving things, and for contact shadows
    FIELDS(direction, shadowDirection, key, sky, bounce, haze, skyStrength, bounceStrength, rimStrength, shadowStrength,
           hazeRows, pale, paleColumns, paleMiddle, movingShadow, contact)
    // Returns the shadow direction scaled to a y of 1. If the light is very low, the result is limited to keep shadows
    // from getting too long.
    Vec3 shadowSlant() const { return shadowDirection / (shadowDirection.y > 0.1f ? shadowDirection.y : 0.1f); }
    friend bool operator==(const Light&, const Light&) = default;
};

struct Ground {
    Color tileA, tileB, seam, bank;
    float seamStrength = 0;
    FIELDS(tileA, tileB, seam, bank, seamStrength)
    friend bool operator==(const Ground&, const Ground&) = default;
};

// Converts between world positions and pixels on a surface. Pixels count from the surface's lower left corner.
class View {
public:
    View() = default;
    View(const Camera& camera, int width, int height);

    Vec2 toScreen(Vec3 place) const;
    float depth(Vec3 place) const { return dot(place, forward); }
    Ray ray(Vec2 screenPoint) const;
    // Returns the size of a canvas unit in pixels, on a surface of this size. Outline widths are in canvas units.
    static float canvasUnit(int width, int height);

    float scale = 1;  // pixels per world unit
    Vec3 up, forward;
    Vec2 center;  // the world's origin, in pixels
};
