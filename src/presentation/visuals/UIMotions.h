#pragma once
#include "core/util/Flags.h"
#include "engine/scene/scene.h"

class RawImage;

// Scrolls a repeating image endlessly.
class UI_image_scroller : public Component {
protected:
    void Update() override;

    Ref<RawImage> _img;
    float _x = 0, _y = 0;  // scroll speed, in image sizes per second
};

ENUM(AxisType, X = 1, Y = 2, Z = 4)
FLAGS(AxisType)

// Spins its object around one or more axes.
class UIRotate : public Component {
protected:
    void Start() override { _angles = object().localRotation().euler(); }
    void Update() override;

    AxisType axis = AxisType::Z;
    float speed = 1;  // degrees per second

private:
    Vec3 _angles;
};
