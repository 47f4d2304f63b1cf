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

// The base of the panels over both mini-games. It has a count-down before the game starts or goes on, counters for the
// prizes, a hand that shows how to play, and the button at the end. The prefabs of the panels begin with
// "use": "minigames/MiniGameHUD".
//
// A panel outlives its games. So OnTurnOn sets everything back, and finds the manager of the new game.
class MiniGameHUD : public UIPanel {
public:
    void TriggerFTUE(bool start);   // shows or hides the hand
    virtual void TriggerEndGame();  // derived panels call this when their game ends
    // Tells whether the game goes on without touches. Such a game pauses while the player is in another window.
    virtual bool RunsByItself() const { return false; }
    virtual bool IsPaused() const { return false; }  // whether the player has paused the game; nothing counts down then
    void GrantRewardFlyout(const MiniGamePrize& prize, Vec2 screenPosition);

protected:
    // Raises the counters to what is paid, before the reward screen shows it: after a bad end, that may be more than
    // was won.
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

    MiniGamePrize _counted;  // what the counters show once all icons have reached them
    Task<> _countDown;
    bool _isAway = false;  // whether the player is in another window; nothing counts down then
    Motion _fade;
    Inject<ConfigService> _configService;
};
