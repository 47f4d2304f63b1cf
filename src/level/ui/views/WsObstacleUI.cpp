#include "level/ui/views/WsObstacleUI.h"

#include "core/config/ConfigService.h"
#include "core/text/DurationText.h"
#include "core/types/StatTypes.h"
#include "engine/base/log.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "level/api/ObstacleGridObject.h"
#include "level/pickups/HiddenPickupHints.h"
#include "presentation/input/InputService.h"
#include "presentation/visuals/UIPopupsSettings.h"
#include "rewards/api/TreatBoxMessages.h"
#include "rewards/cards/TreatBoxSettings.h"

CONTENT(WsObstacleUI, levelNumText, timeLeftText, progressImageFill, progressPulsatingImageFill,
        progressBackgroundColor, progressObj, triggerButtonGroup, previewStateToggleMapping, _roomForButton,
        _showTimeLeftDuration, ACTION(UI_ButtonTriggered))

void WsObstacleUI::Awake() {
    progressObj->setActive(false);
    timeLeftText->setEnabled(false);
    SetPreviewState(ObstacleViewPreviewState::None);
}

void WsObstacleUI::RefreshLevel(int levelIndex, ObstacleRewardTypes rewardType) {
    _obstacleRewardTypes = rewardType;
    const bool holdsTreatBox =
        IsTreatBox(rewardType) && _configService->GetDynamicConfigOrEmpty<TreatBoxSettings>().TryGetMapping(rewardType);
    triggerButtonGroup->setActive(holdsTreatBox);
    Rectangle::of(*progressObj).setOffsets({}, {holdsTreatBox ? -_roomForButton : 0, 0});
    levelNumText->setText(std::to_string(levelIndex + 1));
    timeLeftText->setEnabled(false);
    _timeText = {};
}

void WsObstacleUI::SetBackgroundColor(const ObstacleGridObject& obstacle) {
    const auto* colours = _configService->GetDynamicConfig<UIPopupsSettings>();
    if (!colours) return;
    Color colour = colours->Obstacle_Color;
    if (obstacle.Kind() == ObstacleKinds::IncomeGenerator) colour = colours->FactoryObstacle_Color;
    if (obstacle.Kind() == ObstacleKinds::Gate) colour = colours->CheckpointObstacle_Color;
    if (obstacle.EndsLevel()) colour = colours->EndGateObstacle_Color;
    progressBackgroundColor->setColor(colour);
}

void WsObstacleUI::RefreshHealthBar(float health) {
    progressObj->setActive(health < 1);
    if (_isReducing) return;  // the damage preview controls the bar
    if (health > progressImageFill->amount()) return _health.JumpTo(*progressImageFill, health);
    _health.SlideTo(*progressImageFill, health);
}

void WsObstacleUI::RefreshTimeLeft(double, std::optional<TimeSpan> timeTillDestroy, float health) {
    progressObj->setActive(health < 1);
    _hideTimeAt = Game::current().time() + _showTimeLeftDuration;
    if (!timeTillDestroy) {
        _shownSeconds = -1;
        return timeLeftText->setText("");
    }
    if (!timeLeftText->enabled()) _timeText = ShowTimeLeft();
    const int64_t seconds = (timeTillDestroy->Ticks - 1) / TicksPerSecond;
    if (seconds == _shownSeconds) return;
    _shownSeconds = seconds;
    timeLeftText->setText(GetFormattedTimeFromTicks(timeTillDestroy->Ticks, TimeFormatOptions::LowPrecision, 4, true));
}

Task<> WsObstacleUI::ShowTimeLeft() {
    timeLeftText->setEnabled(true);
    co_await until([this] { return Game::current().time() >= _hideTimeAt; });
    timeLeftText->setEnabled(false);
}

void WsObstacleUI::PerformUiAction(ObstacleUiActionTypes action) {
    if (action != ObstacleUiActionTypes::Pulsate_Small)
        return logError("WS_ObstacleUI: Trying to perform a UI action that has not be set up! Discarding action");
    if (!RectTransform()) return;
    const auto scale = [this](float from, float to) {
        return tween(*this, {0.2, Ease::OutBack}, from, to,
                     [this](float size) { RectTransform()->object().setLocalScale({size, size, size}); });
    };
    _pulse.stop();
    _pulse = MotionSequence(*this).add(scale(1, 1.1f)).add(scale(1.1f, 1));
}

void WsObstacleUI::SetPreviewState(ObstacleViewPreviewState state) {
    if (_previewState == state) return;  // called in every frame of a preview
    _previewState = state;
    SetActiveToggle(previewStateToggleMapping, state, false);
}

void WsObstacleUI::ReduceHealthbar(float from, float to, bool start) {
    constexpr float reductionSeconds = 0.2f;
    progressObj->setActive(to < 1);
    if (start || !_isReducing) {
        _health.JumpTo(*progressImageFill, from);
        _currentFill = from;
        _fillSpeed = std::abs(to - from) / reductionSeconds;
    }
    _targetFill = to;
    if (!_isReducing) _reduction = Reduce();
}

Task<> WsObstacleUI::Reduce() {
    _isReducing = true;
    for (;;) {
        co_await nextFrame();
        const float step = _fillSpeed * float(Game::current().frameTime());
        _currentFill = clamp(_targetFill, _currentFill - step, _currentFill + step);
        _health.JumpTo(*progressImageFill, _currentFill);
    }
}

void WsObstacleUI::CancelReduction() {
    _reduction = {};
    _isReducing = false;
}

void WsObstacleUI::RefreshPulsatingHealthBar(float health) {
    progressPulsatingImageFill->object().setActive(health < 1);
    progressPulsatingImageFill->setAmount(health);
}

void WsObstacleUI::UI_ButtonTriggered() {
    if (!InputService::CanTap() || HiddenPickupHints::TakeUnderFinger()) return;
    publish(
        UIShowTreatBoxRewardPopupEvent{.TreatBoxStatTypes = _obstacleRewardTypes, .Preview = true, .IdPos = _idPos});
}
