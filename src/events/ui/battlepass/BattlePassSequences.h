#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/animation/tween.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class BattlePassLock;
class BattlePassProgressBar;
class BattlePassService;
class BattlePassTierList;
class ParticleSystem;
class TweenAnimator;

// Plays the battle pass screen's animations. Starting an animation stops the previous one. When an animation ends, the
// screen shows the current state and accepts touches.
class BattlePassSequences : public Component {
public:
    void PlayFirstSeenAnim();                // scrolls through the whole season, from the bottom of the list to the top
    void PlayPremiumUnlockAnim();            // a meteor flies along the list and bursts the padlocks
    void PlayPointsGained(double previous);  // a meteor flies to the new tier; if there is none, only the bar fills
    void Stop();
    bool IsPlayingScrollAnim() const { return _isPlayingScrollAnim; }

protected:
    Ref<BattlePassTierList> list;
    Ref<BattlePassProgressBar> bar;
    Ref<SceneObject> inputShield;
    Ref<SceneObject> meteor;  // a child of the list's content, so it scrolls with the list
    Ref<ParticleSystem> premiumUnlockUnlockPfx, levelUpPfx, levelUpPfxEventIcon;
    Ref<BattlePassLock> lockAnimator;
    Ref<TweenAnimator> rewardsUnlockedTween, premiumUnlockedTweenIn, premiumUnlockedTweenOut;
    Timing ftueScroll{.seconds = 3, .ease = Ease::Linear, .delay = 3};
    Timing meteorFlight{4, Ease::InOutSine};
    Timing levelUpMeteorFlight{.seconds = 2, .ease = Ease::InOutSine, .delay = 0.5};
    Timing levelUpBar{2, Ease::InOutSine}, levelUpBarNoLevel{1, Ease::InOutSine};
    double lockDelay = 0.5, tickSfxCooldown = 0.1;

private:
    void Play(Task<> (BattlePassSequences::*sequence)());
    Task<> PlayAndTidy(Task<> sequence);
    void Tidy();
    Task<> FirstSeen();
    Task<> PremiumUnlock();
    Task<> PointsGained();
    Task<> LevelUp(int lastTier, int newTier);
    Task<> FillBarFrom(double points, Timing timing);
    Task<> FlyMeteor(float from, float to, Timing timing, Callback<int> onTierReached, Callback<float> onMoved = {});
    Task<> Animate(Timing timing, Callback<float> step);
    void CountTo(double points);
    void BurstLevelUp();
    void PlayProgressTickSfx();

    InjectFromLevel<BattlePassService> _pass;
    Task<> _sequence;
    bool _isPlayingScrollAnim = false;
    double _countedPoints = 0;  // the points that the bar shows during PlayPointsGained
    double _nextTick = 0;
};
