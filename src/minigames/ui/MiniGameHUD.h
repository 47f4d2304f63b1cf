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

// The base of the panels of both mini-games. It has the count-down that starts the game, also after the window was
// away, the counters of what is won, the hand, and the end with its button. The templates of the panels begin with
// "use": "minigames/MiniGameHUD".
//
// A panel outlives its games, so each showing begins afresh, with the manager that is there then.
class MiniGameHUD : public UIPanel {
public:
    void TriggerFTUE(bool start);   // shows or hides the hand
    virtual void TriggerEndGame();  // a derived panel calls it at its game's end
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

    MiniGamePrize _counted;  // what was won, also what still flies to its counter
    Task<> _countDown;
    bool _isAway = false;  // whether the player is in another window; nothing counts down then
    Motion _fade;
    Inject<ConfigService> _configService;
};
