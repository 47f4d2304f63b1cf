#include "hud/UICounter.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/time/ITimeService.h"
#include "engine/animation/motions.h"
#include "engine/canvas/label.h"
#include "engine/canvas/texts.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "events/api/LeaderboardMessages.h"
#include "hud/FlyOutController.h"
#include "hud/api/HudMessages.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/input/InputService.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(UICounter, counterImage, counterTxt, lerpTime, formatValue, lerpCurve, updateSprite, forceMainCampaign,
        _currencyPFXInspectorObjects, ACTION(UI_ShowLTERewardsAndLeaderboardPopup))

static constexpr int MostIcons = 5;
static constexpr float ToggleOffDelay = 1.5f;
static constexpr Punch Hit{.by = {0.3f, 0.3f, 0}, .seconds = 0.2, .vibrato = 10, .ease = Ease::OutBack};

UICounter::UICounter() {
    lerpCurve.keys = {{0, 0, Easing::Linear}, {1, 1, Easing::Linear}};
    on(Texts::current().onLanguageChanged, &UICounter::Write);
}

void UICounter::SetData(CurrencyTypes currency) {
    const auto* settings =
        _configService->GetDynamicConfig<UICurrencySettings>(forceMainCampaign ? ConfigService::DEFAULT_ID : "");
    const UICurrency* const before = std::exchange(_uiCurrency, settings ? &settings->GetCurrency(currency) : nullptr);
    if (updateSprite && _uiCurrency) counterImage->SetSprite(_uiCurrency->CurrencySpriteIdNoOutline);
    // Amounts still flying in belong to the previous currency or campaign, so stop subtracting them.
    if (std::exchange(_currencyType, currency) != currency || before != _uiCurrency) _totalCollectable = 0;
}

std::string UICounter::GetValue(double value) const {
    return formatValue ? ToAbbreviatedString(value) : ToNormalSeparatorString(value);
}

void UICounter::SetTotalAmount(double value, bool skipTween, double maxValue) {
    SetMaximum(maxValue);
    _totalAmount = value;
    SetTarget(value, skipTween);
}

// Counts up to a higher amount, but shows a lower one immediately.
void UICounter::SetTarget(double value, bool skipTween) {
    _totalCollectable = std::max(_totalCollectable, 0.0);
    const double shown = value - _totalCollectable;
    if (shown > _targetValue && !skipTween) {
        _targetValue = shown;
        _lerpTimer = 0;
        _isRaised = true;
        if (!std::exchange(_ticking, true)) on(_timeService->OnUpdate, &UICounter::UpdateCounter);
    } else {
        _targetValue = shown;  // the counter may still be counting up to a higher target
        if (shown != _currentValue) Show(shown);
    }
}

// Skips the first update after the balance rises, because part of the new amount may be held back later in the same
// frame.
void UICounter::UpdateCounter() {
    if (std::exchange(_isRaised, false)) return;
    _lerpTimer += float(TicksToSeconds(_timeService->DeltaTicks()));
    if (_lerpTimer >= lerpTime) {
        off(_timeService->OnUpdate, &UICounter::UpdateCounter);
        _ticking = false;
        return Show(_targetValue);
    }
    const double share = std::clamp(lerpCurve.at(_lerpTimer / lerpTime), 0.f, 1.f);
    Show(_currentValue + (_targetValue - _currentValue) * share);
}

void UICounter::Show(double value) {
    _currentValue = std::max(value, 0.0);
    OnAmountUpdated(_currentValue);
    Write();
}

void UICounter::SetMaximum(double value) {
    if (std::exchange(_maxValue, value) != value && _currentValue >= 0) Write();
}

void UICounter::Write() {
    if (!counterTxt) return;
    counterTxt->setText(_maxValue > -1 ? GetValue(_currentValue) + "/" + GetValue(_maxValue) : GetValue(_currentValue));
}

void UICounter::SetCollectable(double value, Vec2 screenPoint, double maxValue) {
    SetMaximum(maxValue);
    const int icons = int(std::min<double>(value, MostIcons));
    if (icons < 1) return;  // Amounts below 1 have no icon; they are part of the displayed balance immediately.
    _totalCollectable += value;
    SetTarget(_totalAmount, false);
    ++_totalFlyOuts;
    run(FlyIn(value, icons, screenPoint));
}

Task<> UICounter::FlyIn(double value, int icons, Vec2 screenPoint) {
    const std::string id =
        std::to_string(_timeService->NowTicks()) + std::to_string(_flyOutController->ActiveFlyOutsCount);
    publish(FlyoutStartedEvent{id, _currencyType});
    publish(ToggleCurrencyDisplayEvent{_currencyType, true, 0});
    const double share = value / icons;
    co_await _flyOutController->StartFlyoutAsync({
        .AmountText = "+" + GetValue(value),
        .Sprite = counterImage->sprite(),
        .IconCount = icons,
        .Start = {screenPoint.x, screenPoint.y, 0},
        .End = counterImage->object().position(),
        .OnIconArrived = callback([this, share, &id] {
            PlayHitFx();
            _totalCollectable -= share;
            SetTarget(_totalAmount, false);
            publish(FlyoutSpriteReachedDestinationEvent{id, _currencyType});
        }),
    });
    // Clear the rounding error from splitting the amount between the icons.
    if (--_totalFlyOuts == 0) _totalCollectable = 0;
    SetTarget(_totalAmount, false);
    publish(FlyoutEndedEvent{id, _currencyType});
    publish(ToggleCurrencyDisplayEvent{_currencyType, false, ToggleOffDelay});
}

void UICounter::PlayHitFx() {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    punchScale(*this, counterImage->object(), Hit);
    PlayPFX();
}

void UICounter::PlayPFX() {
    SceneObject* parent = _currencyPFXInspectorObjects.hierarchyParent.get();
    if (!parent || !_uiCurrency || !_uiCurrency->HudParticle.IsSet()) return;
    Ref<ParticleSystem>& effect = _pooledPFXObjects[_uiCurrency->HudParticle.Address];
    if (!effect) {
        effect = spawn(_uiCurrency->HudParticle.Address, object().scope(), parent).get<ParticleSystem>();
        if (effect) OnParticleSystemAdded(*effect);
    }
    if (effect) effect->play();
}

void UICounter::ResetFlyout() {
    _flyOutController->ResetFlyouts();
    for (const auto& [address, effect] : _pooledPFXObjects) {
        if (effect) effect->object().destroy();
    }
    _pooledPFXObjects.clear();
}

void UICounter::UI_ShowLTERewardsAndLeaderboardPopup() {
    if (InputService::CanTap()) publish(UIShowLTELeaderboardAndRewardsPopupEvent());
}
