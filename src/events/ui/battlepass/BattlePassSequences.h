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

// Plays animations of what has happened to the battle pass since its screen was last open. A new animation ends the one
// that plays. Afterwards the screen shows the pass as it is, and takes touches again.
class BattlePassSequences : public Component {
public:
    void PlayFirstSeenAnim();                // scrolls through the whole season, from its last tier up
    void PlayPremiumUnlockAnim();            // a meteor bursts every lock
    void PlayPointsGained(double previous);  // a meteor flies to the new tier; without a new tier only the bar fills
    void Stop();
    bool IsPlayingScrollAnim() const { return _isPlayingScrollAnim; }

protected:
    Ref<BattlePassTierList> list;
    Ref<BattlePassProgressBar> bar;
    Ref<SceneObject> inputShield;
    Ref<SceneObject> meteor;  // lies in the list's content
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
    double _countedPoints = 0;  // the points that the bar shows
    double _nextTick = 0;
};
