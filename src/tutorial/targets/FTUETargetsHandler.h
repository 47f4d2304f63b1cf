#pragma once
#include <memory>
#include <vector>

#include "core/text/LocID.h"
#include "core/types/TutorialTypes.h"
#include "tutorial/overlay/OverlayTypes.h"
#include "tutorial/targets/FTUETarget.h"

class PNL_FTUEDarkenator;
class TollmarkUIPanelService;

ENUM(MultipleTargetsRenderType, AlternateBetweenTargets, SwipeBetweenTargets, SwipeBetweenTargetsWithLine, None = 99)
ENUM(SwipeGestureType, UseHand, UseArrow, UseTooltip)

// Defines what a step or reminder points at, and how: with the hand, the arrow or a bubble, and in which overlay mode.
// Offsets are in canvas units.
class FTUETargetsHandler {
public:
    std::vector<std::unique_ptr<FTUETarget>> Targets;  // a swipe goes from the first to the second

    FTUETarget* FirstTarget() const { return Targets.empty() ? nullptr : Targets[0].get(); }
    template <class T>
    T* GetTargetOfType() const {
        for (const auto& target : Targets) {
            if (T* wanted = dynamic_cast<T*>(target.get())) return wanted;
        }
        return nullptr;
    }
    std::string GetFriendlyDisplayName() const;

    // Shows the overlay, and points at the targets instead of the previous ones.
    void RenderDarkenatorTarget();
    void RenderDarkenatorTarget(FTUESoftReminderId reminderId);
    PNL_FTUEDarkenator& RenderWithoutTargets();

    bool BringIntoView();                 // moves the camera if a target is out of sight; returns whether it did
    std::optional<Rect> AreaOfTargets();  // the bounding box of all targets found, in pixels

    FIELDS(Targets, _darkenatorType, _multipleTargetsRenderType, _swipeGestureType, _secondsBetweenTapTargetGestures,
           _swipeGestureMovementSpeed, _handGestures, _handOffsets, _handRotationOffset, _arrowPositions, _arrowOffsets,
           _tooltipPosition, _tooltipOffset, _tooltipLocId)

private:
    void PointAtOne(PNL_FTUEDarkenator& overlay, const FTUEPlace& place) const;
    void PointInTurn(PNL_FTUEDarkenator& overlay, const std::vector<FTUEPlace>& places) const;
    void Swipe(PNL_FTUEDarkenator& overlay, const FTUEPlace& from, const FTUEPlace& to) const;

    DarkenatorType _darkenatorType = DarkenatorType::Retain;
    MultipleTargetsRenderType _multipleTargetsRenderType = MultipleTargetsRenderType::SwipeBetweenTargetsWithLine;
    SwipeGestureType _swipeGestureType = SwipeGestureType::UseHand;
    float _secondsBetweenTapTargetGestures = 2;
    float _swipeGestureMovementSpeed = 150;                    // canvas units per second
    std::vector<HandGesture> _handGestures{HandGesture::Tap};  // one for each target, like the next three lists
    std::vector<Vec2> _handOffsets{{}};
    std::vector<ArrowPosition> _arrowPositions{ArrowPosition::None};
    std::vector<Vec2> _arrowOffsets{{}};
    float _handRotationOffset = 0;  // degrees
    TooltipPosition _tooltipPosition = TooltipPosition::None;
    Vec2 _tooltipOffset;
    LocID _tooltipLocId;

    // The ID under which the save records that the bubble was shown.
    FTUESoftReminderId _reminderId = FTUESoftReminderId::UpgradeCards;
    InjectFromLevel<TollmarkUIPanelService> _panelService;
    static inline PerGame<DarkenatorType> AppliedDarkenatorType = DarkenatorType::Invisible;
};
