#include "ui/pointers/FTUEHand.h"

#include "engine/animation/animator.h"
#include "engine/animation/state_machine.h"
#include "engine/base/log.h"
#include "engine/data/content.h"
#include "engine/scene/prefab.h"

CONTENT(FTUEHandTarget)
CONTENT(FTUEHand, _animator, _scale)

void FTUEHand::Hide() {
    FTUEPointer::Hide();
    _current = HandGesture::None;
    if (_animator) _animator->object().setActive(false);
}

void FTUEHand::Begin(float rotation) {
    Hide();
    SceneObject& mitten = _animator->object();
    mitten.setActive(true);
    mitten.setLocalScale({_scale, _scale, _scale});
    mitten.setLocalRotation(Quat::fromEuler({0, 0, rotation}));
}

void FTUEHand::PlayAnimation(HandGesture gesture) {
    _current = gesture;
    _animator->setInt("HandAnimIndex", int(gesture));
    _animator->speed = 1;
}

double FTUEHand::GetAnimationTime(const std::string& clip) const {
    const auto& clips = _animator->states()->clips;
    if (const auto found = clips.find(clip); found != clips.end()) return found->second.length;
    logError("\"{}\" was not found in animator", clip);
    return 0;
}

void FTUEHand::ShowOnTarget(FTUEPlace place, Vec2 offset, float rotation, HandGesture gesture) {
    if (gesture == HandGesture::None) return Hide();
    Begin(rotation);
    PlayAnimation(gesture);
    Follow(std::move(place), offset);
}

void FTUEHand::ShowTapGestureAcrossMultipleTargets(std::vector<FTUEPlace> places, std::vector<HandGesture> gestures,
                                                   std::vector<Vec2> offsets, float rotation, float secondsBetween) {
    Begin(rotation);
    if (!places.empty())
        _gesture = TapInTurn(std::move(places), std::move(gestures), std::move(offsets), secondsBetween);
}

Task<> FTUEHand::TapInTurn(std::vector<FTUEPlace> places, std::vector<HandGesture> gestures, std::vector<Vec2> offsets,
                           float secondsBetween) {
    const double tap = GetAnimationTime("ANIM_FTUE_Hand_Tap");
    co_await seconds(2);  // give the player time to act without help
    for (size_t i = 0;; i = (i + 1) % places.size()) {
        Follow(places[i], ItemOr(offsets, i));
        PlayAnimation(ItemOr(gestures, i, HandGesture::Tap));
        co_await seconds(tap);
        _animator->speed = 0;
        co_await seconds(secondsBetween);
    }
}

void FTUEHand::ShowSwipeGestureAcrossTargets(FTUESwipePath swipe, float rotation) {
    Begin(rotation);
    _gesture = SwipeAgainAndAgain(std::move(swipe));
}

Task<> FTUEHand::SwipeAgainAndAgain(FTUESwipePath swipe) {
    static constexpr double playedShare = 0.9;
    const double fadeIn = GetAnimationTime("ANIM_FTUE_Hand_Tap_FadeIn") * playedShare;
    const double fadeOut = GetAnimationTime("ANIM_FTUE_Hand_Tap_Fadeout") * playedShare;
    while (true) {
        Follow(swipe.From, swipe.FromOffset);
        PlayAnimation(HandGesture::TapFadeIn);
        co_await seconds(fadeIn);
        PlayAnimation(HandGesture::SwipeNoFade);
        co_await Slide(swipe);
        PlayAnimation(HandGesture::TapFadeOut);
        co_await seconds(fadeOut);
    }
}
