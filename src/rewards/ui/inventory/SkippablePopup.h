#pragma once
#include <memory>

#include "engine/base/name_hash.h"
#include "engine/base/scope.h"
#include "presentation/camera/WorldRenderingPause.h"
#include "ui/panels/UIPanel.h"

class Animator;

// A popup that plays something in stages and then closes by itself. A tap cuts the present stage short. A run that is
// overtaken by another, or whose popup is hidden, goes through its stages at once and leaves the popup alone.
class SkippablePopup : public UIPanel_Popup {
public:
    void UI_SkipAnimation() { _stage.reset(); }

protected:
    using RunNumber = int;
    RunNumber BeginRun();  // shows the popup, and overtakes an earlier run
    bool IsCurrent(RunNumber run) const { return run == _currentRun; }
    CancelToken BeginStage(RunNumber run);
    Task<> PlayAnimationAsync(NameHash state, CancelToken stage);
    Task<> Linger(double seconds, CancelToken stage);
    void EndRun(RunNumber run);

    void OnShown() override;
    void OnHideCalled() override;

    Ref<Animator> _sequenceAnimator;
    bool _disableCameraRenderWhileActive = false;  // set for a popup that covers the level

private:
    void Overtake();

    Inject<CameraController> _cameraController;
    RunNumber _currentRun = 0;
    std::unique_ptr<Cancellation> _stage;
    WorldRenderingPause _renderingPause;
};
