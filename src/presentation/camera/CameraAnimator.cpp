#include "app/api/GameModeMessages.h"
#include "core/time/GameStateMessages.h"
#include "engine/animation/animator.h"
#include "engine/base/task.h"
#include "engine/scene/prefab.h"
#include "engine/world/world_view.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/api/FadeMessages.h"
#include "presentation/input/InputService.h"

namespace {
// Plays the end-of-level celebration with a separate, animated camera.
class CameraAnimator : public Component {
protected:
    void Awake() override;
    Ref<WorldView> WorldCamera;
    Ref<Animator> _animator;

private:
    void PlayEndLevelCelebration(const PlayEndLevelCelebrationEvent& message);
    Task<> Celebrate(Callback<> onComplete);
    Task<> Fly();
    Task<> Play(NameHash state);
    void EndCelebration(const Callback<>& onComplete);

    Task<> _celebration;
};
}  // namespace

CONTENT(CameraAnimator, WorldCamera, _animator)

static constexpr float fadeSeconds = 0.25f;
static constexpr Color white{1, 1, 1, 1};

void CameraAnimator::Awake() {
    _animator->object().setActive(false);
    on(&CameraAnimator::PlayEndLevelCelebration);
    // The celebration ends on a white screen, which the level's callback fades out. If the level is unloaded first, the
    // screen would stay white, so cancel the celebration.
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
    co_await Fly();
    EndCelebration(onComplete);
}

void CameraAnimator::EndCelebration(const Callback<>& onComplete) {
    WorldCamera->setEnabled(true);
    if (_animator) _animator->object().setActive(false);
    onComplete();
    publish(StoppedEndLevelCelebrationEvent());
}

Task<> CameraAnimator::Fly() {
    const InputBlockerHolder block = InputService::GetInputBlockerHolder();
    publish(FadeScreenOutEvent{.Duration = 0.5f, .Color = {0, 0, 0, 1}});
    publish(MoveCameraToMaxScrollEvent{.Instant = true});
    co_await Play("IntoClouds");
    if (_animator && _animator->running()) {
        publish(CameraInCloudsEvent{_animator->object().getBelow<WorldView>()});
        publish(FadeScreenOutEvent{.Delay = 0.1f, .Duration = 0.4f, .Color = white});
        co_await Play("OutOfClouds");
    }
}

// Plays one part of the celebration, then fades to white. The fade starts early if the animator is gone or disabled.
Task<> CameraAnimator::Play(NameHash state) {
    if (_animator) _animator->play(state);
    co_await seconds(0.2);
    co_await until([this] {
        if (!_animator || !_animator->running()) return true;
        const Animator::State now = _animator->state();
        return now.time * now.length >= now.length - fadeSeconds;
    });
    publish(FadeScreenInEvent{.Duration = fadeSeconds, .Color = white});
    co_await seconds(fadeSeconds);
    co_await nextFrame();  // Show the white screen first, because the next step may take long.
}
