#pragma once
#include <memory>

#include "ads/api/IAdsService.h"
#include "core/application/FromLevel.h"
#include "presentation/camera/WorldCover.h"
#include "rewards/api/RewardWheelMessages.h"
#include "ui/panels/UIPanel.h"

class AdButtonUI;
class Button;
class ConfigService;
class ConsumableService;
class ITimeService;
class RewardWheelService;
class RewardWheelView;
class SystemUnlockingService;
class UILocLabelTextMesh;
class UnseenRewards;
struct RewardConsumable;
struct RewardResults;
struct WheelPrize;

// Lets the player spend a spin, turns the wheel to the prize that RewardWheelService has paid for it, and presents
// that.
class RewardWheelPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowRewardWheelPopupEvent&);
    void UI_ClaimFreeRewardWheel();
    void UI_RemoveAds();

protected:
    void OnInit() override;
    void OnShown() override { _cover = WorldCover(*_cameraController); }
    void OnHideCalled() override;

    Ref<RewardWheelView> _wheel;
    Ref<UILocLabelTextMesh> screenHeaderTitle, freeSpinText, dynamicSpinTimerContentText;
    Ref<Button> freeSpinButton, removeAdsButton;
    Ref<AdButtonUI> adButtonUI;
    Ref<SceneObject> rewardScreenPoint, _countdown, _freeSpinCall;
    std::vector<Ref<SceneObject>> closeButtons;

private:
    void RefreshStates();
    void UpdateTimer();

    void AdReward(const AdResult& ad);
    Task<> ClaimSpinAsync(std::optional<AdResult> ad);
    void SpinWheel(const WheelPrize& prize);
    void FinishSpin();
    void TriggerRewardUI(bool kill);
    void TriggerConsumableReward(const RewardConsumable& reward);
    void FinishWheelSpinCallback();

    Inject<CameraController> _cameraController;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<IAdsService> _adsService;
    Inject<UnseenRewards> _unseenRewards;
    FromLevel<RewardWheelService> _rewardWheelService;
    FromLevel<ConsumableService> _consumableService;
    FromLevel<SystemUnlockingService> _unlocks;
    std::shared_ptr<const RewardResults> _spinningFor;  // while the wheel turns
    WorldCover _cover;
    Task<> _claim;
    std::optional<int> _shownSeconds;
};
