#include "presentation/visuals/UIMotions.h"

#include <cmath>

#include "engine/canvas/image.h"
#include "engine/scene/prefab.h"

CONTENT(UI_image_scroller, _img, _x, _y)
CONTENT(UIRotate, axis, speed)

void UI_image_scroller::Update() {
    if (!_img || (_x == 0 && _y == 0)) return;
    const float seconds = float(Game::current().frameTime());
    Rect part = _img->part();
    // The image repeats, so keep only the fraction. A growing offset would lose precision.
    part.x = std::fmod(part.x + _x * seconds, 1.f);
    part.y = std::fmod(part.y + _y * seconds, 1.f);
    _img->setPart(part);
}

void UIRotate::Update() {
    const float step = speed * float(Game::current().frameTime());
    if (Contains(axis, AxisType::X)) _angles.x = std::fmod(_angles.x + step, 360.f);
    if (Contains(axis, AxisType::Y)) _angles.y = std::fmod(_angles.y + step, 360.f);
    if (Contains(axis, AxisType::Z)) _angles.z = std::fmod(_angles.z + step, 360.f);
    object().setLocalRotation(Quat::fromEuler(_angles));
}
