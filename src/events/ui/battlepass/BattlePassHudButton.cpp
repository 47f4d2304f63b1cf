#include <algorithm>
#include <cmath>
#include <utility>

#include "core/application/InjectFromLevel.h"
#include "core/save/CurrencyMessages.h"
#include "core/text/DurationText.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/base/scoped_flag.h"
#include "engine/canvas/image.h"
#include "engine/math/spring.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/BattlePassPopups.h"
#include "events/battlepass/BattlePassService.h"
#include "hud/FlyOutController.h"
#include "hud/UICounter.h"
#include "hud/api/HudMessages.h"
#include "hud/api/IHudWidget.h"
#include "localisation/LocStruct.h"
#include "presentation/input/InputService.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/buttons/SideButton.h"

namespace {
// The side button of the battle pass. Points fly to the button and fill its ring, once for each tier. The badge is
// shown while rewards can be claimed. Players without premium also see it for bonus rewards that premium would unlock.
class BattlePassHudButton : public Component, public IHudWidget {
public:
    void OnLevelLoaded() override;
    void UpdateTimer() override;
    bool TakeCurrency(const GrantCurrencyEvent& grant, Vec2 screenPoint) override;
    void UI_OpenBattlePass();

protected:
    void Awake() override;

    Ref<SideButton> _button;
    Ref<Image> _progressFillImage;
    Ref<UICounter> _counter;
    float _progressSpeed = 1;  // smoothing time of the ring's motion, in seconds; see spring()
    float _minBarDifference = 0.01f;

private:
    static constexpr int MostSprites = 5;

    bool IsRunning() const { return _pass && _pass->BattlePassState() != BattlePassStates::NoMoreEvents; }
    void SetVisuals();
    void UpdateNotifier();
    void Tint(ParticleSystem& effect) const;
    Task<> FlyIn(double amount, Vec3 from);
    void CountTo(double points);
    Task<> MoveRing();
    void ShowPlace(float place);

    InjectFromLevel<BattlePassService> _pass;
    InjectFromLevel<BattlePassPopups> _popups;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    Inject<FlyOutController> _flyOutController;
    double _storedCurrency = 0;  // the player's points, excluding those still flying to the button
    float _shownPlace = 0;       // the progress that the ring shows, in tiers
    int _flyoutCount = 0;
    Task<> _ringMotion;
};

void BattlePassHudButton::Awake() {
    on([this](const BattlePassUpdatedEvent&) { OnLevelLoaded(); });
    on([this](const SystemsUpdatedEvent&) { SetVisuals(); });
    on([this](const BattlePassItemsUpdated&) { UpdateNotifier(); });
    on(_counter->OnParticleSystemAdded, &BattlePassHudButton::Tint);
}

// Sets the ring to the player's points, without an animation.
void BattlePassHudButton::OnLevelLoaded() {
    _ringMotion = {};
    if (IsRunning()) {
        _counter->SetData(CurrencyTypes::BattlePassPoints);
        _storedCurrency = _pass->BattlePassCurrency();
        ShowPlace(_pass->Theme().PlaceOf(_storedCurrency));
    }
    SetVisuals();
}

void BattlePassHudButton::SetVisuals() {
    const bool isShown = IsRunning() && _unlocks->CheckIsUnlocked(SystemUnlockingTypes::BattlePass);
    object().setActive(isShown);
    UpdateNotifier();
    if (!isShown) return;
    _button->SetIcon(_pass->Theme().EventIcon);
    for (const auto& [address, effect] : _counter->PooledPFXObjects()) {
        if (effect) Tint(*effect);
    }
    UpdateTimer();
}

void BattlePassHudButton::Tint(ParticleSystem& effect) const {
    if (IsRunning()) effect.settings.colors = {_pass->Theme().HudButtonImpactFxColour};
}

void BattlePassHudButton::UpdateNotifier() {
    if (IsRunning() && _pass->RewardStatus().HasUnclaimedRewards(false))
        _button->Badge().ShowNotificationBadgeAsCTA();
    else
        _button->Badge().Hide();
}

void BattlePassHudButton::UpdateTimer() {
    if (!object().active() || !IsRunning()) return;
    if (_pass->BattlePassState() == BattlePassStates::Claim)
        return _button->SetCaption(
            LocStruct(LocID(_pass->RewardStatus().WhatIsDue().empty() ? "Pass_Over" : "Claim_9fsbbmi")));
    _button->SetCaption(CountdownText(_pass->GetSecondsRemaining()));
    if (_flyoutCount == 0) CountTo(_pass->BattlePassCurrency());  // includes points that were granted without a flyout
}

void BattlePassHudButton::UI_OpenBattlePass() {
    if (InputService::CanTap() && _popups) _popups->ShowForPlayer();
}

// Accepts all battle pass points. Points earned in the level only fly to the button while the level is visible.
bool BattlePassHudButton::TakeCurrency(const GrantCurrencyEvent& grant, Vec2 screenPoint) {
    if (grant.Type != CurrencyTypes::BattlePassPoints) return false;
    const bool isSeen = grant.ScreenSpace || _flyOutController->IsLevelSeen();
    if (grant.Amount >= 1 && IsRunning() && isSeen) run(FlyIn(grant.Amount, {screenPoint.x, screenPoint.y, 0}));
    return true;
}

Task<> BattlePassHudButton::FlyIn(double amount, Vec3 from) {
    const int sprites = int(std::min<double>(amount, MostSprites));
    publish(UICurrencySpawnedEvent{CurrencyTypes::BattlePassPoints});
    {
        const ScopedFlag flying(_flyoutCount);
        co_await _flyOutController->StartFlyoutAsync({
            .AmountText = "+" + _counter->GetValue(amount),
            .Sprite = _pass->Theme().EventIconNoOutline,
            .IconCount = sprites,
            .Start = from,
            .End = _progressFillImage->object().position(),
            .OnIconArrived = callback([this, worth = amount / sprites] {
                if (IsRunning()) CountTo(std::min(_storedCurrency + worth, _pass->BattlePassCurrency()));
                _counter->PlayHitFx();
                publish(FlyoutSpriteReachedDestinationEvent{"", CurrencyTypes::BattlePassPoints});
            }),
        });
    }
    if (_flyoutCount == 0 && IsRunning()) CountTo(_pass->BattlePassCurrency());
}

void BattlePassHudButton::CountTo(double points) {
    if (std::exchange(_storedCurrency, points) != points && !_ringMotion.running()) _ringMotion = MoveRing();
}

Task<> BattlePassHudButton::MoveRing() {
    const int tierBefore = int(_shownPlace);
    for (float velocity = 0;;) {
        co_await nextFrame();
        if (!IsRunning()) co_return;
        const float goal = _pass->Theme().PlaceOf(_storedCurrency);
        if (std::abs(goal - _shownPlace) <= _minBarDifference) {
            ShowPlace(goal);
            break;
        }
        ShowPlace(_shownPlace +
                  spring(goal - _shownPlace, velocity, _progressSpeed, float(Game::current().frameTime())));
    }
    if (int(_shownPlace) != tierBefore) _popups->AutoShowOnRankUp();
}

void BattlePassHudButton::ShowPlace(float place) {
    _shownPlace = place;
    _progressFillImage->setAmount(place - std::floor(place));
}
}  // namespace

CONTENT(BattlePassHudButton, _button, _progressFillImage, _counter, _progressSpeed, _minBarDifference,
        ACTION(UI_OpenBattlePass))
