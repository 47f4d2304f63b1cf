#pragma once
#include "core/util/Flags.h"
#include "engine/scene/scene.h"

class RawImage;

// Scrolls the pattern of an image without end.
class UI_image_scroller : public Component {
protected:
    void Update() override;

    Ref<RawImage> _img;
    float _x = 0, _y = 0;  // how far the pattern moves, in shares of the picture a second
};

ENUM(AxisType, X = 1, Y = 2, Z = 4)
FLAGS(AxisType)

// Turns its object without end.
class UIRotate : public Component {
protected:
    void Start() override { _angles = object().localRotation().euler(); }
    void Update() override;

    AxisType axis = AxisType::Z;
    float speed = 1;  // degrees a second

private:
    Vec3 _angles;
};
