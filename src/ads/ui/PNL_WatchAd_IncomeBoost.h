#pragma once
#include "core/application/FromLevel.h"
#include "core/config/ToggleMapping.h"
#include "engine/animation/tween.h"
#include "ui/panels/UIPanel.h"

class AdButtonUI;
class AddressableImage;
class ConfigService;
class FillBar;
class IAdsService;
class Image;
class IncomeBoostsService;
class TweenAnimator;
class UILocLabelTextMesh;
struct AdResult;

// How the bar looks while it is fuller than some share.
struct TimerDisplayInfo {
    float ActiveWhenAboveRange = 0;
    std::string Sprite;
    FIELDS(ActiveWhenAboveRange, Sprite)
};

// Shows how long the income stays doubled, and sells more of that time for videos.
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
    FromLevel<IncomeBoostsService> _boosts;
    int64_t _shownSeconds = -1;
    Motion _growth;                // of the bar, after a video
    bool _boostActivated = false;  // in this showing
};
