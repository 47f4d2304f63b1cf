#include <algorithm>
#include <memory>
#include <utility>

#include "ads/api/AdMessages.h"
#include "ads/api/AdPlacements.h"
#include "ads/api/IAdsService.h"
#include "analytics/api/AdParameters.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "app/api/AppPanelIds.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/text/DurationText.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/Numbers.h"
#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudMessages.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/camera/WorldRenderingPause.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/input/InputService.h"
#include "rewards/api/ConsumableMessages.h"
#include "rewards/api/RewardWheelMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/chests/UnseenRewards.h"
#include "rewards/inventory/ConsumableService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/wheel/RewardWheelService.h"
#include "rewards/wheel/RewardWheelSettings.h"
#include "rewards/wheel/ui/RewardWheelView.h"
#include "shop/api/OfferMessages.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"
#include "ui/panels/UIPanelService.h"
#include "ui/settings/UIScreensSettings.h"
#include "ui/widgets/AdButtonUI.h"
#include "ui/widgets/LockNote.h"

namespace {
// The reward wheel popup. Spends a spin, turns the wheel to the prize that RewardWheelService has already granted, and
// presents that prize.
class RewardWheelPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowRewardWheelPopupEvent&);
    void UI_ClaimFreeRewardWheel();
    void UI_RemoveAds();
    void UI_Leave() override;

protected:
    void OnInit() override;
    void OnShown() override { _renderingPause = WorldRenderingPause(*_cameraController); }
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
    void SpinWheel(const WheelSpinResult& prize);
    void FinishSpin();
    void TriggerRewardUI(bool kill);
    void TriggerConsumableReward(const RewardConsumable& reward);
    void FinishWheelSpinCallback();

    Inject<CameraController> _cameraController;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<IAdsService> _adsService;
    Inject<UnseenRewards> _unseenRewards;
    Inject<CampaignProgress> _campaignProgress;
    InjectFromLevel<RewardWheelService> _rewardWheelService;
    InjectFromLevel<ConsumableService> _consumableService;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    std::shared_ptr<const RewardResults> _spinningFor;  // the prize while the wheel is spinning, otherwise null
    WorldRenderingPause _renderingPause;
    Task<> _claim;  // the pending claim of a spin; a new claim replaces it
    std::optional<int> _shownSeconds;
};
}  // namespace

CONTENT(RewardWheelPopup, BASE(UIPanel_Popup), _wheel, screenHeaderTitle, freeSpinText, dynamicSpinTimerContentText,
        freeSpinButton, removeAdsButton, adButtonUI, rewardScreenPoint, _countdown, _freeSpinCall, closeButtons,
        ACTION(UI_ClaimFreeRewardWheel), ACTION(UI_RemoveAds))
OPENED_BY(RewardWheelPopup, POPUP_REWARDWHEEL, UIShowRewardWheelPopupEvent)

static constexpr int FRAMES_BEFORE_A_CLAIM = 5;

void RewardWheelPopup::OnInit() {
    on([this](const RewardWheelUpdatedEvent&) {
        if (IsShown()) RefreshStates();
    });
    on([this](const AdsRemovedUpdatedEvent&) {
        if (IsShown()) RefreshStates();
    });
}

void RewardWheelPopup::OnShowPopup(const UIShowRewardWheelPopupEvent&) {
    if (!_rewardWheelService || IsShown()) return;
    screenHeaderTitle->Set(LocStruct(_configService->NeedDynamicConfig<UIScreensSettings>().WheelScreen_Title));
    _wheel->RefreshRewards(*_rewardWheelService);
    _wheel->RandomiseRotation();
    adButtonUI->ActivateAdButton(callback(&RewardWheelPopup::AdReward),
                                 AdPlacements::GetPlacementID(AdPlacements::REWARD_WHEEL_AD));
    RefreshStates();
    _timeService->AddBatchTick(callback(&RewardWheelPopup::UpdateTimer));
    ShowPopup();
}

void RewardWheelPopup::OnHideCalled() {
    _claim = {};
    _renderingPause = {};
    if (_spinningFor) {
        _wheel->Halt();
        publish(RewardWheelEndedEvent());
        TriggerRewardUI(true);
    }
    adButtonUI->DeActivateAdButton();
    _timeService->RemoveBatchTick(callback(&RewardWheelPopup::UpdateTimer));
}

// The player cannot close the popup while the wheel is spinning, so that they see what they have won.
void RewardWheelPopup::UI_Leave() {
    if (!_spinningFor) UI_ClosePopup_Cancel();
}

void RewardWheelPopup::UI_RemoveAds() { publish(UIShowRemoveAdsPopupEvent{.IsManual = true}); }

// These functions show the buttons and the countdown.

void RewardWheelPopup::RefreshStates() {
    if (!_rewardWheelService) return;
    const bool isIdle = !_spinningFor, hasFreeSpin = _rewardWheelService->GetStoredSpinAmount() > 0;
    const bool offersFreeSpin = isIdle && hasFreeSpin;
    const bool offersAdSpin = isIdle && !hasFreeSpin && _rewardWheelService->GetStoredAdSpinAmount() > 0;
    adButtonUI->object().setActive(offersAdSpin);
    freeSpinButton->object().setActive(!offersAdSpin);
    freeSpinButton->setInteractable(offersFreeSpin);
    freeSpinText->Set(LocStruct(LocID(offersFreeSpin ? "Wheel_FreeSpin"
                                      : isIdle       ? "Wheel_NoSpins"
                                                     : "Wheel_Spinning")));
    _freeSpinCall->setActive(offersFreeSpin);
    _countdown->setActive(!hasFreeSpin);
    for (const Ref<SceneObject>& button : closeButtons) button->setActive(isIdle);

    const bool isOnSale = _unlocks->CheckIsUnlocked(SystemUnlockingTypes::Store) &&
                          _unlocks->CheckIsUnlocked(SystemUnlockingTypes::RemoveAdsStoreIAP);
    removeAdsButton->object().setActive(isOnSale && !_adsService->CheckHasRemovedAds());
    removeAdsButton->setInteractable(isIdle);
    _shownSeconds.reset();
    UpdateTimer();
}

// Shows the countdown to the next free spin or ad spin, whichever comes first.
void RewardWheelPopup::UpdateTimer() {
    if (!_rewardWheelService || _rewardWheelService->GetStoredSpinAmount() > 0) return;
    const RewardWheelService& wheel = *_rewardWheelService;
    const float toFree = wheel.GetNextRewardSpinInSeconds(), toAd = wheel.GetNextAdRewardSpinInSeconds();
    const int adSpins = wheel.GetStoredAdSpinAmount(), mostAdSpins = wheel.Settings().MaxStorableAdSpins;
    const bool isAdNext = adSpins < mostAdSpins && toFree > toAd;
    const bool isFilmNext = isAdNext && !_adsService->CheckHasRemovedAds();
    const int seconds = Truncate<int>(std::max(isAdNext ? toAd : toFree, 0.f));
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    dynamicSpinTimerContentText->Set(
        {LocID("Wheel_Countdown"),
         {format("{}", adSpins), format("{}", mostAdSpins), "1",
          isFilmNext ? LocSubstring("<sprite name=ad_watch>") : LocSubstring(LocID("Wheel_FreeSpinMarker")),
          CountdownText(seconds)}});
}

// These functions spend a spin and present its prize.

// Spends a free spin. If there is none, wobbles the ad button or, if that is hidden, the countdown.
void RewardWheelPopup::UI_ClaimFreeRewardWheel() {
    if (!_rewardWheelService || _spinningFor) return;
    if (_rewardWheelService->GetStoredSpinAmount() > 0)
        _claim = ClaimSpinAsync({});
    else
        LockNote::Wobble(*this, adButtonUI->object().active() ? adButtonUI->object() : *_countdown);
}

void RewardWheelPopup::AdReward(const AdResult& ad) { _claim = ClaimSpinAsync(ad); }

Task<> RewardWheelPopup::ClaimSpinAsync(std::optional<AdResult> ad) {
    for (int i = 0; i < FRAMES_BEFORE_A_CLAIM; ++i) co_await nextFrame();
    if (!IsShown() || _spinningFor || !InputService::CanTap(true) || !_rewardWheelService) co_return;
    _wheel->RefreshRewards(*_rewardWheelService);  // the income may have changed since the popup was opened
    const auto prize = ad ? _rewardWheelService->TryClaimAdRewardWheel() : _rewardWheelService->TryClaimRewardWheel();
    if (!prize) co_return;
    ClaimAnalyticEvent claim{.ClaimSource = "RewardWheelScreen"};
    if (ad) claim.ClaimSourceParameters = AdParameters(*ad);
    claim.Rewards.set("r1", ad ? "ad spin" : "free spin");
    publish(claim);
    SpinWheel(*prize);
}

void RewardWheelPopup::SpinWheel(const WheelSpinResult& prize) {
    _spinningFor = prize.Results;
    _unseenRewards->Remember(*prize.Results, false);
    HoldGameState(GameStateTypes::WheelSpinning);
    RefreshStates();
    publish(RewardWheelStartedEvent());
    const RewardWheelSettings& settings = _rewardWheelService->Settings();
    _wheel->SpinTo(prize.SlotIndex, {settings.TimeToSpin, settings.EaseToSpin},
                   callback(&RewardWheelPopup::FinishSpin));
}

void RewardWheelPopup::FinishSpin() {
    TriggerRewardUI(false);
    publish(RewardWheelEndedEvent());
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Medium);
    RefreshStates();
    publish(RewardWheelEndedEvent());
}

// Presents the prize. If the popup is closing (`kill`), presents only gold. If it is closing because the level is
// ending, gold and items stay in UnseenRewards, and the next level presents them.
void RewardWheelPopup::TriggerRewardUI(bool kill) {
    const auto results = std::exchange(_spinningFor, nullptr);
    if (!PanelService().PanelIsActive(TollmarkPanelIds::SPLASH_SCREEN)) _unseenRewards->Forget(*results);
    if (const auto* gold = dynamic_cast<const CurrencyRewardInSecondsResults*>(results.get())) {
        publish(ReleaseReserveHudCurrencyEvent{
            .Amount = gold->GoldEarned, .ShowFlyout = true, .Pos = rewardScreenPoint->position()});
        if (!kill) HoldGameState(GameStateTypes::WheelSpin);
    } else if (const auto* worker = dynamic_cast<const WorkerRewardResults*>(results.get()); worker && !kill) {
        publish(UIShowWheelWumbleRewardPopupEvent{worker->WorkerLevelIndex,
                                                  callback(&RewardWheelPopup::FinishWheelSpinCallback)});
    } else if (!kill) {
        TriggerConsumableReward(*results->GetRewardType<RewardConsumable>());
    }
    if (_rewardWheelService && _rewardWheelService->PopForcedReward()) _wheel->RefreshRewards(*_rewardWheelService);
}

void RewardWheelPopup::TriggerConsumableReward(const RewardConsumable& reward) {
    const Callback<> onFinished = callback(&RewardWheelPopup::FinishWheelSpinCallback);
    const bool staysInTheBag =
        _configService->GetGlobalConfig<InventorySettings>().TestGroup == InventoryTestGroup::B ||
        _campaignProgress->IsEventOver();  // workers do not dig after the event, so a time skip would be wasted
    if (!_consumableService || staysInTheBag)
        return publish(UIShowConsumableGainedPopupEvent(int(reward.VariantId), reward.Count, onFinished));

    const ConsumptionOutcome outcome = _consumableService->Consume(
        {reward.VariantId, reward.Count, {.ConsumeEquivelant = true, .Source = "RewardWheel"}});
    if (!outcome->Successful()) return logError("[RewardWheelPopup] {}", outcome->ToString());
    const auto* skip = dynamic_cast<const TimeSkipConsumptionResult*>(outcome.get());
    if (!skip) return logError("[RewardWheelPopup] Unknown consumption result type '{}'", outcome->ToString());
    publish(UIShowTimeSkipPopupEvent{skip->GoldEarned, skip->SecondsSkipped, onFinished});
}

void RewardWheelPopup::FinishWheelSpinCallback() {
    if (!IsShown() || _spinningFor) return;
    _wheel->EndCelebration();
    HoldGameState(GameStateTypes::WheelSpin);
}
