#pragma once
#include "ui/pointers/FTUEPointer.h"

class Animator;

// Marks the element inside a widget at which the hand is to point.
class FTUEHandTarget : public Component {};

// The hand of the tutorial, which shows the player what to do. It taps one or several places, or swipes from one place
// to another, again and again until it is hidden. Offsets are in canvas units, rotations in degrees.
class FTUEHand : public FTUEPointer {
public:
    void ShowOnTarget(FTUEPlace place, Vec2 offset, float rotation, HandGesture gesture);
    void ShowTapGestureAcrossMultipleTargets(std::vector<FTUEPlace> places, std::vector<HandGesture> gestures,
                                             std::vector<Vec2> offsets, float rotation, float secondsBetween);
    void ShowSwipeGestureAcrossTargets(FTUESwipePath swipe, float rotation);
    void Hide() override;
    static FTUEHandTarget* TryFindTargetInChildren(const SceneObject& parent) {
        return parent.getBelow<FTUEHandTarget>(false);
    }
    HandGesture CurrentGesture() const { return _current; }

protected:
    Ref<Animator> _animator;
    float _scale = 0.7f;

private:
    void Begin(float rotation);
    void PlayAnimation(HandGesture gesture);
    double GetAnimationTime(const std::string& clip) const;
    Task<> TapInTurn(std::vector<FTUEPlace> places, std::vector<HandGesture> gestures, std::vector<Vec2> offsets,
                     float secondsBetween);
    Task<> SwipeAgainAndAgain(FTUESwipePath swipe);

    HandGesture _current = HandGesture::None;
};
