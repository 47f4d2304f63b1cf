#pragma once
#include <memory>

#include "engine/base/name_hash.h"
#include "engine/base/scope.h"
#include "presentation/camera/WorldRenderingPause.h"
#include "ui/panels/UIPanel.h"

class Animator;

// Base class for popups that play a sequence in stages and then close automatically. A tap skips the current stage. If
// a new run starts or the popup is hidden, the old run skips its remaining stages and does not close the popup.
class SkippablePopup : public UIPanel_Popup {
public:
    void UI_SkipAnimation() { _stage.reset(); }

protected:
    using RunNumber = int;
    RunNumber BeginRun();  // shows the popup, and supersedes an earlier run
    bool IsCurrent(RunNumber run) const { return run == _currentRun; }
    CancelToken BeginStage(RunNumber run);
    Task<> PlayAnimationAsync(NameHash state, CancelToken stage);
    Task<> Linger(double seconds, CancelToken stage);
    void EndRun(RunNumber run);

    void OnShown() override;
    void OnHideCalled() override;

    Ref<Animator> _sequenceAnimator;
    bool _disableCameraRenderWhileActive = false;  // set this for popups that cover the whole level

private:
    void Overtake();

    Inject<CameraController> _cameraController;
    RunNumber _currentRun = 0;
    std::unique_ptr<Cancellation> _stage;
    WorldRenderingPause _renderingPause;
};
