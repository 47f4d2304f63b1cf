#include "tutorial/targets/FTUETargetsHandler.h"

#include <algorithm>

#include "presentation/api/CameraMessages.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/overlay/FTUEArrow.h"
#include "tutorial/overlay/FTUETooltip.h"
#include "tutorial/overlay/PNL_FTUEDarkenator.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/pointers/FTUEHand.h"

std::string FTUETargetsHandler::GetFriendlyDisplayName() const {
    std::string names;
    for (const auto& target : Targets) names += (names.empty() ? "" : " -> ") + target->GetFriendlyDisplayName();
    return names.empty() ? "N/A" : names;
}

PNL_FTUEDarkenator& FTUETargetsHandler::RenderWithoutTargets() {
    if (_darkenatorType != DarkenatorType::Retain) AppliedDarkenatorType = _darkenatorType;
    _panelService->Show(TollmarkPanelIds::FTUE_DARKENATOR);
    PNL_FTUEDarkenator& overlay = PNL_FTUEDarkenator::Of(*_panelService);
    overlay.HideHandArrowLine();
    overlay.ClearFocusTarget();
    overlay.SetDarkenatorType(AppliedDarkenatorType);
    return overlay;
}

void FTUETargetsHandler::RenderDarkenatorTarget(FTUESoftReminderId reminderId) {
    _reminderId = reminderId;
    RenderDarkenatorTarget();
}

void FTUETargetsHandler::RenderDarkenatorTarget() {
    PNL_FTUEDarkenator& overlay = RenderWithoutTargets();
    if (Targets.empty()) return;
    std::vector<FTUEPlace> places;
    std::vector<PNL_FTUEDarkenator::MovingRect> holes;
    for (const auto& each : Targets) {
        const Ref<FTUETarget> target = each.get();
        target->Forget();
        places.emplace_back([target] { return target ? target->ScreenPosition() : std::nullopt; });
        // UI elements need no hole, because the step raises them above the shade.
        holes.emplace_back([target] {
            const SceneObject* found = target ? target->Found() : nullptr;
            return found && !found->rectangle() ? target->ScreenArea() : std::nullopt;
        });
    }
    overlay.FollowWorldRects(std::move(holes));
    if (places.size() < 2 || _multipleTargetsRenderType == MultipleTargetsRenderType::None)
        PointAtOne(overlay, places[0]);
    else if (_multipleTargetsRenderType == MultipleTargetsRenderType::AlternateBetweenTargets)
        PointInTurn(overlay, places);
    else
        Swipe(overlay, places[0], places[1]);
}

void FTUETargetsHandler::PointAtOne(PNL_FTUEDarkenator& overlay, const FTUEPlace& place) const {
    overlay.HandFTUE().ShowOnTarget(place, ItemOr(_handOffsets, 0), _handRotationOffset, ItemOr(_handGestures, 0));
    overlay.ArrowFTUE().SetArrowTweenEnabled(true);
    overlay.ArrowFTUE().ShowOnTarget(place, ItemOr(_arrowOffsets, 0), ItemOr(_arrowPositions, 0));
    overlay.TooltipFTUE().ShowOnTarget(place, _reminderId, _tooltipOffset, _tooltipPosition, _tooltipLocId);
}

void FTUETargetsHandler::PointInTurn(PNL_FTUEDarkenator& overlay, const std::vector<FTUEPlace>& places) const {
    const float pause = _secondsBetweenTapTargetGestures;
    if (ItemOr(_handGestures, 0) != HandGesture::None)
        overlay.HandFTUE().ShowTapGestureAcrossMultipleTargets(places, _handGestures, _handOffsets, _handRotationOffset,
                                                               pause);
    if (ItemOr(_arrowPositions, 0) == ArrowPosition::None) return;
    overlay.ArrowFTUE().SetArrowTweenEnabled(true);
    overlay.ArrowFTUE().ShowPressGestureAcrossMultipleTargets(places, _arrowPositions, _arrowOffsets, pause);
}

void FTUETargetsHandler::Swipe(PNL_FTUEDarkenator& overlay, const FTUEPlace& from, const FTUEPlace& to) const {
    if (_swipeGestureType == SwipeGestureType::UseHand) {
        overlay.HandFTUE().ShowSwipeGestureAcrossTargets(
            {from, to, ItemOr(_handOffsets, 0), ItemOr(_handOffsets, 1), _swipeGestureMovementSpeed},
            _handRotationOffset);
    } else if (_swipeGestureType == SwipeGestureType::UseArrow) {
        overlay.ArrowFTUE().SetArrowTweenEnabled(false);
        overlay.ArrowFTUE().ShowSwipeGestureAcrossTargets(
            {from, to, ItemOr(_arrowOffsets, 0), ItemOr(_arrowOffsets, 1), _swipeGestureMovementSpeed},
            ItemOr(_arrowPositions, 0));
    }
}

bool FTUETargetsHandler::BringIntoView() {
    float nearest = 1e9f, furthest = -1e9f;
    bool isHidden = false;
    for (const auto& target : Targets) {
        const auto place = target->PlaceInLevel();
        if (!place) continue;
        isHidden |= !target->IsInSight();
        nearest = std::min(nearest, place->z);
        furthest = std::max(furthest, place->z);
    }
    if (isHidden) publish(MoveCameraToPosEvent{.Pos = ToGridVector({0, 0, (nearest + furthest) / 2}), .Center = true});
    return isHidden;
}

std::optional<Rect> FTUETargetsHandler::AreaOfTargets() {
    std::optional<Rect> all;
    for (const auto& target : Targets) {
        if (const auto area = target->ScreenArea()) all = all ? Around(*all, *area) : *area;
    }
    return all;
}
