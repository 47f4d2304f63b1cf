#include "ui/pointers/FTUEPointer.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"

void FTUEPointer::Awake() {
    _group = object().get<CanvasGroup>();
    _group->setAlpha(0);
}

void FTUEPointer::Hide() {
    _gesture = {};
    Follow({});
}

void FTUEPointer::Follow(FTUEPlace place, Vec2 offset) {
    _place = std::move(place);
    _offset = offset;
    LateUpdate();
}

std::optional<Vec2> FTUEPointer::PointOf(const FTUEPlace& place, Vec2 offset) const {
    const auto point = place();
    return point ? std::optional(*point + offset * object().rectangle()->canvas()->unit()) : std::nullopt;
}

void FTUEPointer::LateUpdate() {
    const auto point = PointOf(_place, _offset);
    if (point == _pointsAt) return;
    _pointsAt = point;
    if (_group) _group->setAlpha(point ? 1 : 0);
    if (point) object().setPosition({point->x, point->y, 0});
}

Task<> FTUEPointer::Slide(FTUESwipePath swipe) {
    const auto from = PointOf(swipe.From, swipe.FromOffset), to = PointOf(swipe.To, swipe.ToOffset);
    if (from && to && swipe.Speed > 0) {
        const double start = Game::current().time();
        const double duration = length(*to - *from) / object().rectangle()->canvas()->unit() / swipe.Speed;
        Follow(FTUEPlace([=]() -> std::optional<Vec2> {
            const double time = Game::current().time() - start;
            return time < duration ? lerp(*from, *to, float(time / duration)) : *to;
        }));
        co_await seconds(duration);
    }
    Follow(swipe.To, swipe.ToOffset);
}
