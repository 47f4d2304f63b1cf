#include <algorithm>

#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"

namespace {
// Scales an element down if it is too tall for its parent, for example a 9:16 layout in a 3:4 window.
class ShrinkToFit : public Component {
protected:
    void Awake() override;
    void OnEnable() override { Fit(); }

    float _margin = 0;  // free space above and below the element, in canvas units
    float _share = 1;   // maximum height, as a fraction (0…1) of the parent's height

private:
    void Fit();
};
}  // namespace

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
