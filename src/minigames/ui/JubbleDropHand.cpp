#include "engine/animation/animator.h"
#include "engine/animation/motions.h"
#include "engine/scene/template.h"

// The hand of the mini-games: while its object is active, it comes down, slides sideways and lifts, again and again.
class JubbleDropHand : public Component {
protected:
    void OnEnable() override { _movement = PlayHandMovement(); }
    void OnDisable() override {
        _movement.cancel();
        _slide.stop();
    }

    Ref<Animator> animator;
    Ref<SceneObject> tapHand, startingPoint, endPoint;

private:
    enum Gesture { None = 0, SwipeNoFade = 2, TapFadeIn = 3, TapFadeOut = 4 };  // see animators/HandGestures.json

    Seconds Play(Gesture gesture, double length) {
        animator->setInt("HandAnimIndex", gesture);
        return seconds(length);
    }

    Task<> PlayHandMovement() {
        for (;;) {
            co_await nextFrame();
            tapHand->setLocalPosition(startingPoint->localPosition());
            co_await Play(TapFadeIn, 1.667);
            _slide = tween(*this, {1.701, Ease::InOutSine}, startingPoint->localPosition(), endPoint->localPosition(),
                           [this](Vec3 place) { tapHand->setLocalPosition(place); });
            co_await Play(SwipeNoFade, 2);
            co_await Play(TapFadeOut, 0.833);
            co_await Play(None, 0.5);
        }
    }

    Task<> _movement;
    Motion _slide;
};
CONTENT(JubbleDropHand, animator, tapHand, startingPoint, endPoint)
