#include "rewards/ui/screen/StageMotions.h"

#include <algorithm>

#include "engine/base/need.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"
#include "engine/canvas/screen.h"

CONTENT(FadingGroup)
CONTENT(SlideParent, "distance", _distance, "timing", _timing)

CanvasGroup& FadingGroup::Group() const { return need(object().get<CanvasGroup>()); }

Motion FadingGroup::FadeTo(float alpha, const Timing& timing) {
    _fade.stop();
    return _fade = tween(*this, timing, Group().alpha(), alpha, [this](float now) { Group().setAlpha(now); });
}

void FadingGroup::SetAlpha(float alpha) {
    _fade.stop();
    Group().setAlpha(alpha);
}

// Returns how far to slide so that the stage is off-screen. Its content may be as wide as the window.
float SlideParent::WayOut() const {
    return std::max(_distance, Screen::current().size().x / object().rectangle()->canvas()->restingUnit());
}

void SlideParent::SlideIn() {
    SetX(WayOut());
    SlideBack();
}

void SlideParent::SlideBack() {
    object().setActive(true);
    SlideTo(0);
}

void SlideParent::SlideOut(bool switchesOff) {
    Motion& slide = SlideTo(-WayOut());
    if (switchesOff) slide.then([this] { object().setActive(false); });
}

void SlideParent::Hide() {
    _slide.stop();
    object().setActive(false);
}

Motion& SlideParent::SlideTo(float x) {
    _slide.stop();
    Ref<CanvasGroup>(object().get<CanvasGroup>())->setBlocksTouches(x == 0);  // no taps while sliding out
    return _slide =
               tween(*this, _timing, object().rectangle()->anchoredPosition().x, x, [this](float at) { SetX(at); });
}

void SlideParent::SetX(float x) {
    Rectangle& place = *object().rectangle();
    place.setAnchoredPosition({x, place.anchoredPosition().y});
}
