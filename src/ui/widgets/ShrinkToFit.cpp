#include <algorithm>

#include "engine/canvas/rectangle.h"
#include "engine/scene/prefab.h"

namespace {
// Scales an element down while its parent is too low for it, such as a screen laid out for 9:16 in a window of 3:4.
class ShrinkToFit : public Component {
protected:
    void Awake() override;
    void OnEnable() override { Fit(); }

    float _margin = 0;  // units that stay free above and below the element
    float _share = 1;   // how much of the parent's height the element may take, up to 1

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
