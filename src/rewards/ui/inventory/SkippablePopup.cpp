#include "rewards/ui/inventory/SkippablePopup.h"

#include "engine/animation/animator.h"
#include "engine/animation/motions.h"
#include "engine/scene/prefab.h"

CONTENT(SkippablePopup, BASE(UIPanel_Popup), _sequenceAnimator, _disableCameraRenderWhileActive,
        ACTION(UI_SkipAnimation))

SkippablePopup::RunNumber SkippablePopup::BeginRun() {
    ShowPopup();
    Overtake();
    return _currentRun;
}

void SkippablePopup::Overtake() {
    ++_currentRun;
    _stage.reset();
}

CancelToken SkippablePopup::BeginStage(RunNumber run) {
    // Returns a cancelled token, because the temporary Cancellation is destroyed here.
    if (!IsCurrent(run)) return Cancellation();
    _stage = std::make_unique<Cancellation>();
    return *_stage;
}

Task<> SkippablePopup::PlayAnimationAsync(NameHash state, CancelToken stage) {
    if (stage.cancelled()) co_return;
    _sequenceAnimator->play(state);
    WaitForStateEnd clip = endOf(*_sequenceAnimator, state);
    co_await until([&] { return stage.cancelled() || clip.over(); });
}

Task<> SkippablePopup::Linger(double length, CancelToken stage) {
    WaitForSeconds time(length);
    if (!stage.cancelled()) co_await until([&] { return stage.cancelled() || time.over(); });
}

void SkippablePopup::EndRun(RunNumber run) {
    if (IsCurrent(run)) UI_ClosePopup_Cancel();
}

void SkippablePopup::OnShown() {
    if (_disableCameraRenderWhileActive) _renderingPause = WorldRenderingPause(*_cameraController);
}

void SkippablePopup::OnHideCalled() {
    _renderingPause = {};
    Overtake();
}
