#pragma once
#include "ui/pointers/FTUEPointer.h"

class Animator;

// Marks the element in a widget that the tutorial hand should point to. Currently unused.
class FTUEHandTarget : public Component {};

// The tutorial hand, which shows the player where to tap or swipe. It repeats its gestures until it is hidden. Offsets
// are in canvas units, rotations in degrees.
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
