#include "engine/world/look.h"

#include <algorithm>
#include <cmath>

View::View(const Camera& camera, int width, int height) {
    const float tilt = clamp(camera.tilt, 10.f, 89.f) * 0.0174532925f;
    up = {0, std::cos(tilt), -std::sin(tilt)};
    forward = {0, -std::sin(tilt), -std::cos(tilt)};
    scale = float(height) / (2 * std::max(0.1f, camera.halfHeight));
    // Snap the centre to whole pixel rows, so that cached images still line up after the camera has moved.
    center = {width / 2.f - camera.column * scale, std::round(height / 2.f - camera.row * -up.z * scale)};
}

float View::canvasUnit(int width, int height) { return std::min(float(width) / 1080, float(height) / 1920); }

Vec2 View::toScreen(Vec3 place) const { return Vec2{place.x, dot(place, up)} * scale + center; }

Ray View::ray(Vec2 screenPoint) const {
    const Vec2 p = (screenPoint - center) / scale;
    const Vec3 inPicture = Vec3{p.x, 0, 0} + up * p.y;
    return {inPicture - forward * 1000, forward};
}
