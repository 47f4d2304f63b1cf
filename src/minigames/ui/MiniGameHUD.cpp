#include "minigames/ui/MiniGameHUD.h"

#include <algorithm>
#include <cmath>

#include "app/api/GameModeMessages.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "core/time/TimeScaleHold.h"
#include "engine/animation/motions.h"
#include "engine/canvas/group.h"
#include "engine/canvas/rectangle.h"
#include "engine/input/pointer.h"
#include "engine/platform/events.h"
#include "engine/scene/prefab.h"
#include "hud/FlyOutController.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "minigames/api/JubbleDropMessages.h"
#include "minigames/rewarded/StandardRewardedMiniGameManager.h"
#include "minigames/ui/MiniGamePrizeCounter.h"
#include "ui/pointers/FTUEHand.h"
#include "ui/settings/UICurrencySettings.h"

CONTENT(MiniGameHUD, BASE(UIPanel), endGameGroup, hand, handFrom, handTo, countDownGroup, countDownText, elixirCounter,
        cardCounter, ACTION(UI_TapToContinue))

static constexpr double countDownSeconds = 4;  // 3, 2, 1, Go!
static constexpr float handSpeed = 300;        // canvas units per second

void MiniGameHUD::OnInit() {
    on([this](const JDTriggerFTUEHandEvent& message) {
        if (IsShown()) TriggerFTUE(message.Start);
    });
    // Cancel the countdown when the player leaves the mini-game. It may have frozen game time, which must run again for
    // whatever comes next.
    on([this](const ActiveScopeDisposedEvent&) { _countDown.cancel(); });
    on([this](const ProgramPaused& message) {
        if (!message.paused) WaitForPlayer();
    });
    on([this](const ProgramFocused& window) {  // the player may switch to another window without minimising this one
        _isAway = !window.focused && RunsByItself();
        if (_isAway) WaitForPlayer();
    });
}

void MiniGameHUD::OnTurnOn() {
    _manager = dynamic_cast<StandardRewardedMiniGameManager*>(ServiceUtilities::TryGetServiceItem<MiniGameManager>());
    endGameGroup->setActive(false);
    TriggerFTUE(false);
    if (const auto* currencies = _configService->GetDynamicConfig<UICurrencySettings>())
        elixirCounter->SetSprite(currencies->GetCurrency(CurrencyTypes::Elixir).CurrencySpriteId);
    elixirCounter->Reset();
    cardCounter->Reset();
    _counted = {};
    if (_manager) on(_manager->OnRewardCollected, &MiniGameHUD::GrantRewardFlyout);
    _countDown = StartTimer();
}

void MiniGameHUD::OnTurnOff() {
    _countDown.cancel();
    TriggerFTUE(false);
}

Task<> MiniGameHUD::StartTimer() {
    co_await CountDown();
    if (_manager) _manager->StartGame();
}

void MiniGameHUD::WaitForPlayer() {
    const bool isPlaying = IsShown() && _manager && !_manager->GameEnded() && !_countDown.running();
    if (isPlaying && RunsByItself() && !IsPaused()) _countDown = GoOnAfterCountDown();
}

// Freezes the game until a countdown has finished.
Task<> MiniGameHUD::GoOnAfterCountDown() {
    const TimeScaleHold still(0);
    co_await CountDown();
}

Task<> MiniGameHUD::CountDown() {
    _fade.stop();
    countDownGroup->setAlpha(1);
    countDownText->SetTextDirectly("");
    int shown = -1;
    for (double left = countDownSeconds; left > 0;) {
        co_await nextFrame();
        _isAway &= !Pointer::current().pressed();
        if (IsPaused() || _isAway) continue;
        left -= Game::current().realFrameTime();
        const int count = std::max(0, int(std::ceil(left - 1)));
        if (count != shown) ShowCount(shown = count);
    }
    _fade = tween(*this, {0.3}, 1.f, 0.f, [this](float alpha) { countDownGroup->setAlpha(alpha); });
}

void MiniGameHUD::ShowCount(int count) {
    if (count > 0) {
        publish(JDTimerCountingEvent());
        countDownText->SetTextDirectly(format("{}", count));
    } else {
        publish(JDTimerGoEvent());
        countDownText->Set(LocID("Drop_Go_ojrlvrk"));
    }
    punchScale(*this, countDownText->object(), {.by = {0.5f, 0.5f, 0}, .seconds = 0.3}).inRealTime();
}

void MiniGameHUD::TriggerFTUE(bool start) {
    hand->object().setActive(start);
    if (start) hand->ShowSwipeGestureAcrossTargets({.From = *handFrom, .To = *handTo, .Speed = handSpeed}, 0);
}

void MiniGameHUD::GrantRewardFlyout(const MiniGamePrize& prize, Vec2 screenPosition) {
    _counted += prize;
    elixirCounter->Collect(int(prize.Elixir), screenPosition, *_flyOutController);
    cardCounter->Collect(prize.Cards, screenPosition, *_flyOutController);
    publish(JDRewardClaimSFXEvent());
}

void MiniGameHUD::CountUpToWhatIsPaid(Vec2 screenPosition) {
    if (!_manager) return;
    const MiniGamePrize& paid = _manager->Paid();
    const MiniGamePrize rest{paid.Elixir - _counted.Elixir, paid.Cards - _counted.Cards};
    if (rest.Elixir > 0 || rest.Cards > 0) GrantRewardFlyout(rest, screenPosition);
}

void MiniGameHUD::TriggerEndGame() {
    TriggerFTUE(false);
    endGameGroup->setActive(true);
}

void MiniGameHUD::UI_TapToContinue() {
    endGameGroup->setActive(false);
    if (_manager) _manager->ShowEndGameRewards();
}
