#include "tutorial/overlay/FTUEArrow.h"

#include <cmath>

#include "engine/canvas/image.h"
#include "engine/data/content.h"
#include "engine/scene/prefab.h"

CONTENT(FTUEArrow, _arrowOffsetRT, _arrowImage, _upArrow, _downArrow, _bob, _bobHeight)

void FTUEArrow::Hide() {
    FTUEPointer::Hide();
    _bobbing.stop();
}

void FTUEArrow::SetArrowTweenEnabled(bool bobs) {
    _bobs = bobs;
    if (bobs) return;
    _bobbing.stop();
    _arrowImage->rectangle().setAnchoredPosition({});
}

void FTUEArrow::Place(FTUEPlace place, Vec2 offset, ArrowPosition position) {
    if (position == ArrowPosition::None) return Follow({});
    _side = position == ArrowPosition::AboveDarkenatorTarget ? 1 : -1;
    _arrowImage->setSprite(_side > 0 ? _downArrow : _upArrow);
    const Vec2 rest = _arrowOffsetRT->anchoredPosition();
    _arrowOffsetRT->setAnchoredPosition({rest.x, std::abs(rest.y) * _side});
    if (_bobs && !_bobbing.running()) {
        _bobbing = tween(*this, _bob, 0.f, _bobHeight,
                         [this](float height) { _arrowImage->rectangle().setAnchoredPosition({0, height * _side}); });
    }
    Follow(std::move(place), offset);
}

void FTUEArrow::ShowOnTarget(FTUEPlace place, Vec2 offset, ArrowPosition position) {
    Hide();
    Place(std::move(place), offset, position);
}

void FTUEArrow::ShowPressGestureAcrossMultipleTargets(std::vector<FTUEPlace> places,
                                                      std::vector<ArrowPosition> positions, std::vector<Vec2> offsets,
                                                      float secondsBetween) {
    Hide();
    if (!places.empty())
        _gesture = PressInTurn(std::move(places), std::move(positions), std::move(offsets), secondsBetween);
}

Task<> FTUEArrow::PressInTurn(std::vector<FTUEPlace> places, std::vector<ArrowPosition> positions,
                              std::vector<Vec2> offsets, float secondsBetween) {
    for (size_t i = 0;; i = (i + 1) % places.size()) {
        Place(places[i], ItemOr(offsets, i), ItemOr(positions, i, ArrowPosition::AboveDarkenatorTarget));
        co_await seconds(secondsBetween);
    }
}

void FTUEArrow::ShowSwipeGestureAcrossTargets(FTUESwipePath swipe, ArrowPosition position) {
    Hide();
    if (position != ArrowPosition::None) _gesture = SwipeAgainAndAgain(std::move(swipe), position);
}

Task<> FTUEArrow::SwipeAgainAndAgain(FTUESwipePath swipe, ArrowPosition position) {
    static constexpr double rest = 0.1;
    while (true) {
        Place(swipe.From, swipe.FromOffset, position);
        co_await seconds(rest);
        co_await Slide(swipe);
        co_await seconds(rest);
    }
}
