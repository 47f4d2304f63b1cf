#pragma once
#include "engine/animation/tween.h"
#include "engine/base/scope.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"
#include "ui/panels/UIPanel.h"

class CanvasGroup;
class ConfigService;
class FTUEHand;
class FlyOutController;
class MiniGamePrizeCounter;
class Rectangle;
class StandardRewardedMiniGameManager;
class UILocLabelTextMesh;
struct JDTriggerFTUEHandEvent;

// Base class of both mini-games' HUDs. It has a countdown before the game starts or resumes, counters for the prizes, a
// hand that shows how to play, and the end screen. The prefabs of both HUDs are based on minigames/MiniGameHUD.
//
// A HUD is reused for later games, so OnTurnOn resets everything and finds the manager of the new game.
class MiniGameHUD : public UIPanel {
public:
    void TriggerFTUE(bool start);   // shows or hides the hand
    virtual void TriggerEndGame();  // derived panels call this when their game ends
    // Returns whether the game continues without input. Such a game pauses while the player is in another window.
    virtual bool RunsByItself() const { return false; }
    // Returns whether the player has paused the game, which also stops the countdown.
    virtual bool IsPaused() const { return false; }
    void GrantRewardFlyout(const MiniGamePrize& prize, Vec2 screenPosition);

protected:
    // Raises the counters to the amounts that are paid, which can be more than the player has won.
    void CountUpToWhatIsPaid(Vec2 screenPosition);

    void OnInit() override;
    void OnTurnOn() override;
    void OnTurnOff() override;
    void UI_TapToContinue();

    Ref<SceneObject> endGameGroup;
    Ref<FTUEHand> hand;
    Ref<Rectangle> handFrom, handTo;
    Ref<CanvasGroup> countDownGroup;
    Ref<UILocLabelTextMesh> countDownText;
    Ref<MiniGamePrizeCounter> elixirCounter, cardCounter;
    Inject<FlyOutController> _flyOutController;

    Ref<StandardRewardedMiniGameManager> _manager;  // empty outside a mini-game

private:
    Task<> StartTimer();
    void WaitForPlayer();
    Task<> GoOnAfterCountDown();
    Task<> CountDown();
    void ShowCount(int count);

    MiniGamePrize _counted;  // what the counters show once all flying icons have arrived
    Task<> _countDown;
    bool _isAway = false;  // whether the player is in another window, which also stops the countdown
    Motion _fade;
    Inject<ConfigService> _configService;
};
