#include <utility>

#include "ads/api/AdMessages.h"
#include "ads/boosts/IncomeBoostSettings.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "analytics/api/AdParameters.h"
#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ConfigService.h"
#include "core/config/ToggleMapping.h"
#include "core/save/SaveMessages.h"
#include "core/text/DurationText.h"
#include "engine/animation/tween.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/panels/UIPanel.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/AdButtonUI.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/FillBar.h"

namespace {
// The sprite of the bar while its fill amount is above `ActiveWhenAboveRange` (0…1).
struct TimerDisplayInfo {
    float ActiveWhenAboveRange = 0;
    std::string Sprite;
    FIELDS(ActiveWhenAboveRange, Sprite)
};

// Shows the remaining time of the income boost, and extends it when the player watches a video.
class PNL_WatchAd_IncomeBoost : public UIPanel_Popup {
public:
    void UI_Leave() override;

protected:
    void OnInit() override;
    void OnTurnOn() override;
    void Update() override;
    void OnTurnOff() override;
    void OnHideCalled() override;

    Ref<UILocLabelTextMesh> _descriptionText, _timerText, _multiplierText, _disabledText;
    Ref<SceneObject> timerGroup, _watchAdDisabledBtn;
    Ref<AdButtonUI> _watchAd;
    Ref<TweenAnimator> _currencyDisplayTweenAnimator, _pulseTweenAnimator;
    TimerDisplayInfo _timeRemainingHighDisplayInfo, _timeRemainingMediumDisplayInfo, _timeRemainingLowDisplayInfo;
    Ref<AddressableImage> _coinAddressableIcon;
    Ref<FillBar> _fillBar;
    Ref<Image> _fillBarFill;
    float _fillBarTweenDuration = 0.15f;
    SceneObjects _boostActiveObjects, _boostInactiveObjects;

private:
    void Refresh();
    void ShowTime();
    void AdWatch_OnGiveReward(const AdResult& ad);

    Inject<ConfigService> _configService;
    Inject<IAdsService> _adsService;
    InjectFromLevel<IncomeBoostsService> _boosts;
    int64_t _shownSeconds = -1;
    Motion _growth;                // animates the bar to its new fill amount after a video
    bool _boostActivated = false;  // whether a video was watched since the popup opened
};
}  // namespace

CONTENT(PNL_WatchAd_IncomeBoost, BASE(UIPanel_Popup), _descriptionText, _timerText, _multiplierText, _disabledText,
        timerGroup, _watchAdDisabledBtn, _watchAd, _currencyDisplayTweenAnimator, _pulseTweenAnimator,
        _timeRemainingHighDisplayInfo, _timeRemainingMediumDisplayInfo, _timeRemainingLowDisplayInfo,
        _coinAddressableIcon, _fillBar, _fillBarFill, _fillBarTweenDuration, _boostActiveObjects, _boostInactiveObjects)

static void SetPlaying(TweenAnimator& animator, bool isPlaying) {
    if (isPlaying == animator.IsAnimating()) return;
    if (isPlaying) return animator.Play();
    animator.Stop();
    animator.Reset();
}

void PNL_WatchAd_IncomeBoost::OnInit() {
    on([this](const IncomeBoostActivatedEvent&) { Refresh(); });
    on([this](const IncomeBoostDeactivatedEvent&) { Refresh(); });
    on([this](const AdsRemovedUpdatedEvent&) { Refresh(); });
}

void PNL_WatchAd_IncomeBoost::OnTurnOn() {
    if (!_boosts) return;
    const auto& currencies = _configService->NeedDynamicConfig<UICurrencySettings>();
    _coinAddressableIcon->SetSprite(currencies.GetCurrency(CurrencyTypes::Gold).CurrencySpriteIdNoOutline);
    _multiplierText->SetTextDirectly(format("x{:g}", _boosts->Settings().IncomeMultiplier));
    _watchAd->ActivateAdButton(callback(&PNL_WatchAd_IncomeBoost::AdWatch_OnGiveReward), "globalFactoryIncomeBoost");
    _boostActivated = false;
    _growth.stop();
    Refresh();
    Update();
}

void PNL_WatchAd_IncomeBoost::Refresh() {
    if (!IsShown() || !_boosts) return;
    const bool isActive = _boosts->IsBoostActive(), isAdFree = _adsService->CheckHasRemovedAds();
    for (const Ref<SceneObject>& each : _boostActiveObjects) each->setActive(isActive);
    for (const Ref<SceneObject>& each : _boostInactiveObjects) each->setActive(!isActive);
    timerGroup->setActive(isActive && !isAdFree);
    SetPlaying(*_currencyDisplayTweenAnimator, isActive);
    _descriptionText->Set(LocID(isAdFree                ? "Boost_Forever_pokuluy"
                                : !isActive             ? "Boost_Inactive_dvcasge"
                                : _boosts->CanWatchAd() ? "Boost_Active_amjytps"
                                                        : "Boost_ActiveAndFull"));
    _disabledText->Set(LocID(_boosts->IsFull() ? "Boost_Full" : "Boost_EventEnds"));
    _watchAd->SetTexts(LocID(isActive ? "Boost_Extend_nncunfi" : "Boost_Start_dlfv2la"));
}

void PNL_WatchAd_IncomeBoost::Update() {
    if (!IsShown() || !_boosts) return;
    const float share = _boosts->TimeRemainingNormalised();
    const bool isLow = share <= _timeRemainingMediumDisplayInfo.ActiveWhenAboveRange;
    const bool isHigh = share > _timeRemainingHighDisplayInfo.ActiveWhenAboveRange;
    const TimerDisplayInfo& look = isHigh  ? _timeRemainingHighDisplayInfo
                                   : isLow ? _timeRemainingLowDisplayInfo
                                           : _timeRemainingMediumDisplayInfo;
    SetPlaying(*_pulseTweenAnimator, isLow && share > 0);
    const bool canWatch = _boosts->CanWatchAd();
    if (_watchAdDisabledBtn->active() == canWatch) Refresh();
    _watchAd->object().setActive(canWatch);
    _watchAdDisabledBtn->setActive(!canWatch);
    if (_fillBarFill->sprite() != look.Sprite) _fillBarFill->setSprite(look.Sprite);
    if (!_growth.running() && share != _fillBar->Amount()) _fillBar->SetAmount(share);
    ShowTime();
}

void PNL_WatchAd_IncomeBoost::ShowTime() {
    const int64_t seconds = _boosts->GetWaitSeconds();
    if (seconds == std::exchange(_shownSeconds, seconds)) return;
    _timerText->SetTextDirectly(
        GetFormattedTimeFromTicks(seconds * TicksPerSecond, TimeFormatOptions::None, 2, false, true));
}

void PNL_WatchAd_IncomeBoost::AdWatch_OnGiveReward(const AdResult& ad) {
    _boosts->AddBoost();
    _boostActivated = true;
    ShowTime();
    _growth = tween(*this, {_fillBarTweenDuration, Ease::InOutSine}, _fillBar->Amount(),
                    _boosts->TimeRemainingNormalised(), [this](float share) { _fillBar->SetAmount(share); });
    ClaimAnalyticEvent claim{.ClaimSource = "PNL_WatchAd_IncomeBoost", .ClaimSourceParameters = AdParameters(ad)};
    claim.Rewards.set("r1", format("x{:.2f} income multiplier", _boosts->Settings().IncomeMultiplier));
    publish(claim);
    publish(SaveGameEvent{.HasPlayed = true, .Source = "IncomeBoost AdWatch_OnGiveReward"});
}

void PNL_WatchAd_IncomeBoost::UI_Leave() {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    UI_ClosePopup_Confirm();
}

void PNL_WatchAd_IncomeBoost::OnTurnOff() {
    if (_boostActivated && _boosts) _boosts->FireEffectsIfBoostActive();
}

void PNL_WatchAd_IncomeBoost::OnHideCalled() {
    _watchAd->DeActivateAdButton();
    if (!std::exchange(_boostActivated, false)) return;
    publish(BoosterAllowEffectsEvent());
    publish(BoosterShowLongEffectsEvent());
}
