#include "rewards/wheel/ui/RewardWheelView.h"

#include <cmath>

#include "core/text/NumberText.h"
#include "core/util/Random.h"
#include "engine/animation/motions.h"
#include "engine/base/error.h"
#include "engine/canvas/image.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/ui/RewardLook.h"
#include "rewards/wheel/RewardWheelService.h"
#include "rewards/wheel/RewardWheelSettings.h"
#include "ui/settings/IconTiers.h"

CONTENT(RewardWheelSlice, _icon, _amount)
CONTENT(RewardWheelView, WheelTransform, TickerTransform, WheelSpinParticle, WheelSpinFinishedParticle, _slices,
        _pearlLights, _pearlStepsAtRest, _pearlStepsTurning)

static constexpr float FULL_TURNS = 4, DEGREES_PER_TICK = 22.5f, QUIET_AROUND_TARGET = 15;
static constexpr float FLICK_DEGREES = -30;
static constexpr double FLICK_SECONDS = 0.1;
static constexpr int PEARL_GROUP = 4;  // pearls per group, half of which are lit

static Quat turnedBy(float degrees) { return Quat::fromEuler({0, 0, degrees}); }

void RewardWheelSlice::SetRewardData(const RewardData& reward, const RewardWheelService& wheel) {
    RewardLook look = LookOf(reward);
    const auto* income = dynamic_cast<const RewardCurrencyInSeconds*>(&reward);
    if (income && income->CurrencyType == CurrencyTypes::Gold) {
        const auto& icons = wheel.Settings().GoldIcons;
        if (!icons.empty()) look.Icon = IconOfTier(icons, &WheelGoldIcon::Seconds, income->SecondsOfIncome);
        _amount->SetTextDirectly(ToAbbreviatedString(wheel.GoldOf(*income)));
    } else if (const auto* worker = dynamic_cast<const RewardWorker*>(&reward)) {
        _amount->Set({LocID("Level_Short"), {format("{}", wheel.LevelIndexOf(*worker) + 1)}});
    } else if (reward.RewardType() == RewardTypes::Consumable) {
        _amount->SetTextDirectly(look.Amount);
    } else {
        throw Error("[RewardWheelSliceManager] Unable to display a reward of type '{}'",
                    RewardKind::NameOf(reward.RewardType()));
    }
    _icon->setSprite(look.Icon);
}

void RewardWheelView::RefreshRewards(const RewardWheelService& wheel) {
    const RewardWheelService::Rewards rewards = wheel.GetDisplayRewardData();
    for (size_t i = 0; i < _slices.size(); ++i) {
        const bool isUsed = i < rewards.size() && rewards[i];
        _slices[i]->object().setActive(isUsed);
        if (isUsed) _slices[i]->SetRewardData(*rewards[i], wheel);
    }
}

void RewardWheelView::RandomiseRotation() {
    SetAngle(GetRewardRotationByIndex(LooksRandom->NextInt(int(_slices.size()))));
}

float RewardWheelView::GetRewardRotationByIndex(int index) const {
    return 360.f * float(index) / float(_slices.size());
}

void RewardWheelView::SetAngle(float degrees) {
    _angle = degrees;
    WheelTransform->setLocalRotation(turnedBy(degrees));
}

void RewardWheelView::SpinTo(int index, const Timing& timing, Callback<> onStopped) {
    _targetRotation = GetRewardRotationByIndex(index);
    _nextTickRotation = _angle;
    _onStopped = onStopped;
    EndCelebration();
    WheelSpinParticle->play();
    _spin.stop();
    _spin = tween(*this, timing, _angle, _targetRotation + FULL_TURNS * 360, [this](float degrees) {
        SetAngle(degrees);
        TickIfDue();
    });
    _spin.then([this] { Stop(); });
}

// Ticks at most once per frame. At low frame rates, the ticks lag behind a fast wheel, and catch up as it slows down.
void RewardWheelView::TickIfDue() {
    if (_angle <= _nextTickRotation || std::abs(_targetRotation - std::fmod(_angle, 360.f)) < QUIET_AROUND_TARGET)
        return;
    _nextTickRotation += DEGREES_PER_TICK;
    const auto turnTicker = [this](Quat rotation) { TickerTransform->setLocalRotation(rotation); };
    _flick.stop();
    _flick =
        MotionSequence(*this)
            .add(tween(*this, {FLICK_SECONDS}, TickerTransform->localRotation(), turnedBy(FLICK_DEGREES), turnTicker))
            .add(tween(*this, {FLICK_SECONDS}, turnedBy(FLICK_DEGREES), Quat(), turnTicker));
    publish(WheelTickEvent());
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
}

void RewardWheelView::Stop() {
    WheelSpinParticle->stop();
    WheelSpinFinishedParticle->play();
    SetAngle(_targetRotation);
    punchScale(*this, object(), {.by = {0.04f, 0.04f, 0}, .seconds = 0.35});
    _onStopped();
}

void RewardWheelView::Halt() {
    _spin.stop();
    WheelSpinParticle->clear();
}

void RewardWheelView::EndCelebration() { WheelSpinFinishedParticle->clear(); }

void RewardWheelView::Update() {
    const int before = int(_pearlSteps);
    const float pace = _spin.running() ? _pearlStepsTurning : _pearlStepsAtRest;
    _pearlSteps = std::fmod(_pearlSteps + pace * Game::current().frameTime(), PEARL_GROUP);
    const int step = int(_pearlSteps);
    if (step == before) return;
    for (size_t i = 0; i < _pearlLights.size(); ++i)
        _pearlLights[i]->setActive((i + step) % PEARL_GROUP < PEARL_GROUP / 2);
}
