#pragma once
#include "engine/animation/tween.h"
#include "tutorial/overlay/OverlayTypes.h"
#include "ui/pointers/FTUEPointer.h"

class Image;

// The tutorial's arrow, a candy cane. It bobs above or below a target, jumps from target to target, or slides from one
// target to another. Offsets are in canvas units.
class FTUEArrow : public FTUEPointer {
public:
    void SetArrowTweenEnabled(bool bobs);
    void ShowOnTarget(FTUEPlace place, Vec2 offset, ArrowPosition position);
    void ShowPressGestureAcrossMultipleTargets(std::vector<FTUEPlace> places, std::vector<ArrowPosition> positions,
                                               std::vector<Vec2> offsets, float secondsBetween);
    void ShowSwipeGestureAcrossTargets(FTUESwipePath swipe, ArrowPosition position);
    void Hide() override;

protected:
    Ref<Rectangle> _arrowOffsetRT;  // parent of the arrow; the prefab positions it above the target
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
    float _side = 1;  // 1: above the target; -1: below the target
};
