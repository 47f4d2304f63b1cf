#include "presentation/camera/CameraAnimator.h"

#include "app/api/GameModeMessages.h"
#include "core/time/GameStateMessages.h"
#include "engine/animation/animator.h"
#include "engine/scene/template.h"
#include "engine/world/world_view.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/api/FadeMessages.h"
#include "presentation/input/InputService.h"

CONTENT(CameraAnimator, WorldCamera, _animator)

static constexpr NameHash celebration = "Celebration";
static constexpr float fadeSeconds = 0.25f;

void CameraAnimator::Awake() {
    _animator->object().setActive(false);
    on(&CameraAnimator::PlayEndLevelCelebration);
    // It ends in white, which only the level that asked for it would take away again.
    on([this](const ActiveScopeDisposedEvent&) {
        if (!_celebration.running()) return;
        _celebration = {};
        EndCelebration({});
    });
}

void CameraAnimator::PlayEndLevelCelebration(const PlayEndLevelCelebrationEvent& message) {
    _celebration = Celebrate(message.OnAnimationCompleteCallback);
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::EndOfRoundCutscene});
}

Task<> CameraAnimator::Celebrate(Callback<> onComplete) {
    WorldCamera->setEnabled(false);
    if (_animator) {
        if (auto* view = _animator->object().getBelow<WorldView>()) {
            view->light = WorldCamera->light;
            view->ground = WorldCamera->ground;
        }
        _animator->object().setActive(true);
    }
    co_await TriggerAnimation();
    EndCelebration(onComplete);
}

void CameraAnimator::EndCelebration(const Callback<>& onComplete) {
    WorldCamera->setEnabled(true);
    if (_animator) _animator->object().setActive(false);
    onComplete();
    publish(StoppedEndLevelCelebrationEvent());
}

// Also ends when the animator is gone or has been switched off.
Task<> CameraAnimator::TriggerAnimation() {
    const InputBlockerHolder block = InputService::GetInputBlockerHolder();
    publish(FadeScreenOutEvent{.Duration = 0.5f, .Color = {0, 0, 0, 1}});
    publish(MoveCameraToMaxScrollEvent{.Instant = true});
    if (_animator) _animator->setTrigger(celebration);
    co_await seconds(0.2);
    co_await until([this] {
        if (!_animator || !_animator->running()) return true;
        const Animator::State state = _animator->state();
        return state.time * state.length >= state.length - fadeSeconds;
    });
    publish(FadeScreenInEvent{.Duration = fadeSeconds, .Color = {1, 1, 1, 1}});
    co_await seconds(fadeSeconds);
}
