#pragma once
#include "engine/animation/tween.h"
#include "tutorial/overlay/OverlayTypes.h"
#include "ui/pointers/FTUEPointer.h"

class Image;

// The arrow of the tutorial, a candy cane. It bobs above or below a place, jumps from place to place, or slides from
// one place to another. Offsets are in canvas units.
class FTUEArrow : public FTUEPointer {
public:
    void SetArrowTweenEnabled(bool bobs);
    void ShowOnTarget(FTUEPlace place, Vec2 offset, ArrowPosition position);
    void ShowPressGestureAcrossMultipleTargets(std::vector<FTUEPlace> places, std::vector<ArrowPosition> positions,
                                               std::vector<Vec2> offsets, float secondsBetween);
    void ShowSwipeGestureAcrossTargets(FTUESwipePath swipe, ArrowPosition position);
    void Hide() override;

protected:
    Ref<Rectangle> _arrowOffsetRT;  // placed in the prefab as for an arrow above its target
    Ref<Image> _arrowImage;         // bobs inside _arrowOffsetRT
    std::string _upArrow, _downArrow;
    Timing _bob;
    float _bobHeight = 0;

private:
    void Place(FTUEPlace place, Vec2 offset, ArrowPosition position);
    Task<> PressInTurn(std::vector<FTUEPlace> places, std::vector<ArrowPosition> positions, std::vector<Vec2> offsets,
                       float secondsBetween);
    Task<> SwipeAgainAndAgain(FTUESwipePath swipe, ArrowPosition position);

    Motion _bobbing;
    bool _bobs = true;
    float _side = 1;  // 1 above its place, -1 below it
};
