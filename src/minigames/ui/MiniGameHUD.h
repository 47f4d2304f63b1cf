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

// What the panels of both mini-games have: the count-down that starts the game, also after the window was away, the
// counters of what is won, the hand and the end with its button. Their templates begin with "use":
// "minigames/MiniGameHUD".
//
// A panel outlives its games, so each showing begins afresh, with the manager that is there then.
class MiniGameHUD : public UIPanel {
public:
    void TriggerFTUE(bool start);                        // the hand
    virtual void TriggerEndGame();                       // a derived panel calls it at its game's end
    virtual bool RunsByItself() const { return false; }  // then it waits for who comes back to the window
    virtual bool IsPaused() const { return false; }      // by the player: nothing counts down meanwhile
    void GrantRewardFlyout(const MiniGamePrize& prize, Vec2 screenPosition);

protected:
    // A bad end pays more than was won. The counters rise to it, before the reward screen shows it.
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

    MiniGamePrize _counted;  // also what still flies to its counter
    Task<> _countDown;
    bool _isAway = false;  // the player, in another window: nothing counts down either
    Motion _fade;
    Inject<ConfigService> _configService;
};
