#include "presentation/effects/animators/EnableBoolAnimatorBehaviour.h"

#include "core/util/Random.h"
#include "engine/animation/animator.h"

CONTENT(EnableBoolAnimatorBehaviour, range, boolsToEnable, randomStartOnFirstTimePlaying, animToPlay)

void EnableBoolAnimatorBehaviour::ResetTimer() {
    _currentTimer = 0;
    _newRandomMaxTimer = LooksRandom->Range(range.x, range.y);
}

void EnableBoolAnimatorBehaviour::OnEnter(Animator& animator, int) {
    ResetTimer();
    for (const EnableBoolAnimatorData& each : boolsToEnable) animator.setBool(each.Name, false);
    if (!_firstTimePlaying || !randomStartOnFirstTimePlaying || animToPlay.empty()) return;
    _firstTimePlaying = false;
    animator.play(animToPlay, LooksRandom->NextFloat());  // last: this may enter the state anew
}

void EnableBoolAnimatorBehaviour::OnUpdate(Animator& animator, int) {
    _currentTimer += float(Game::current().frameTime());
    if (_currentTimer < _newRandomMaxTimer) return;
    ResetTimer();
    if (boolsToEnable.empty()) return;
    animator.setBool(boolsToEnable[size_t(LooksRandom->NextInt(int(boolsToEnable.size())))].Name, true);
}
