#include "ui/widgets/ShrinkToFit.h"

#include <algorithm>

#include "engine/canvas/rectangle.h"
#include "engine/scene/template.h"

CONTENT(ShrinkToFit, _margin, _share)

void ShrinkToFit::Awake() {
    on(Rectangle::of(*object().parent()).onResized, &ShrinkToFit::Fit);
    on(Rectangle::of(object()).onResized, &ShrinkToFit::Fit);
}

void ShrinkToFit::Fit() {
    const float room = Rectangle::of(*object().parent()).size().y * _share - 2 * _margin;
    const float height = Rectangle::of(object()).size().y;
    const float scale = room > 0 && height > 0 ? std::min(room / height, 1.f) : 1;
    object().setLocalScale({scale, scale, 1});
}
