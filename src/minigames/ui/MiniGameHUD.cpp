#include "minigames/ui/MiniGameHUD.h"

#include <algorithm>
#include <cmath>

#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "engine/animation/motions.h"
#include "engine/canvas/group.h"
#include "engine/canvas/rectangle.h"
#include "engine/scene/template.h"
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
static constexpr float handSpeed = 300;        // canvas units a second

void MiniGameHUD::OnInit() {
    on([this](const JDTriggerFTUEHandEvent& message) {
        if (IsShown()) TriggerFTUE(message.Start);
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
    if (_manager) on(_manager->OnRewardCollected, &MiniGameHUD::GrantRewardFlyout);
    _countDown = StartTimer();
}

void MiniGameHUD::OnTurnOff() {
    _countDown.cancel();
    TriggerFTUE(false);
}

Task<> MiniGameHUD::StartTimer() {
    _fade.stop();
    countDownGroup->setAlpha(1);
    countDownText->SetTextDirectly("");
    int shown = -1;
    for (double timer = countDownSeconds; timer > 0;) {
        co_await nextFrame();
        timer -= Game::current().frameTime();
        const int count = std::max(0, int(std::ceil(timer - 1)));
        if (count != shown) ShowCount(shown = count);
    }
    if (!_manager) co_return;
    _fade = tween(*this, {0.3}, 1.f, 0.f, [this](float alpha) { countDownGroup->setAlpha(alpha); });
    _manager->StartGame();
}

void MiniGameHUD::ShowCount(int count) {
    if (count > 0) {
        publish(JDTimerCountingEvent());
        countDownText->SetTextDirectly(format("{}", count));
    } else {
        publish(JDTimerGoEvent());
        countDownText->Set(LocID("Drop_Go_ojrlvrk"));
    }
    punchScale(*this, countDownText->object(), {.by = {0.5f, 0.5f, 0}, .seconds = 0.3});
}

void MiniGameHUD::TriggerFTUE(bool start) {
    hand->object().setActive(start);
    if (start) hand->ShowSwipeGestureAcrossTargets({.From = *handFrom, .To = *handTo, .Speed = handSpeed}, 0);
}

void MiniGameHUD::GrantRewardFlyout(const MiniGamePrize& prize, Vec2 screenPosition) {
    elixirCounter->Collect(int(prize.Elixir), screenPosition, *_flyOutController);
    cardCounter->Collect(prize.Cards, screenPosition, *_flyOutController);
    publish(JDRewardClaimSFXEvent());
}

void MiniGameHUD::TriggerEndGame() {
    TriggerFTUE(false);
    endGameGroup->setActive(true);
}

void MiniGameHUD::UI_TapToContinue() {
    endGameGroup->setActive(false);
    if (_manager) _manager->ShowEndGameRewards();
}
