#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class IAdsService;
class RewardWheelService;
class SideButton;
class SystemUnlockingService;

// The side button that opens the reward wheel. Shows a badge while a spin is available.
class RewardWheelHUDButton : public Component {
public:
    void UI_ShowPopup();

protected:
    void Awake() override;
    void OnEnable() override { SetVisuals(); }

    Ref<SideButton> _button;

private:
    Task<> SetVisualsNextFrame();  // delayed, because the first messages arrive while the level is still being created
    void SetVisuals();

    Inject<IAdsService> _adsService;
    InjectFromLevel<RewardWheelService> _wheel;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    Task<> _refreshing;
};
