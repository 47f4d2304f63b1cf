#include "rewards/wheel/ui/RewardWheelHUDButton.h"

#include "ads/api/AdMessages.h"
#include "ads/api/IAdsService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/scene/prefab.h"
#include "presentation/input/InputService.h"
#include "rewards/wheel/RewardWheelService.h"
#include "rewards/wheel/RewardWheelSettings.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/buttons/SideButton.h"

CONTENT(RewardWheelHUDButton, _button, ACTION(UI_ShowPopup))

void RewardWheelHUDButton::Awake() {
    on([this](const AdsRemovedUpdatedEvent&) { _refreshing = SetVisualsNextFrame(); });
    on([this](const RewardWheelUpdatedEvent&) { _refreshing = SetVisualsNextFrame(); });
    on([this](const SystemsUpdatedEvent&) { _refreshing = SetVisualsNextFrame(); });
}

void RewardWheelHUDButton::UI_ShowPopup() {
    if (InputService::CanTap()) publish(UIShowRewardWheelPopupEvent());
}

Task<> RewardWheelHUDButton::SetVisualsNextFrame() {
    co_await nextFrame();
    SetVisuals();
}

void RewardWheelHUDButton::SetVisuals() {
    if (!_unlocks || !_wheel) return;
    const bool isUnlocked = _unlocks->CheckIsUnlocked(SystemUnlockingTypes::RewardWheel);
    _button->SetLocked(!isUnlocked, _unlocks->GetUnlockLevel(SystemUnlockingTypes::RewardWheel));
    const bool hasFreeSpin = _wheel->GetStoredSpinAmount() > 0;
    const int adSpins = _wheel->GetStoredAdSpinAmount();
    if (hasFreeSpin)
        _button->SetCaption(LocStruct(LocID("Wheel_Ready")));
    else
        _button->SetCaption(format("{}/{}", adSpins, _wheel->Settings().MaxStorableAdSpins));

    _button->Badge().ShowWhatWaits(isUnlocked && hasFreeSpin, isUnlocked && adSpins > 0, *_adsService);
}
