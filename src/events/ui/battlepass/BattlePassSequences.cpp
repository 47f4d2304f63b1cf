#include "events/ui/battlepass/BattlePassSequences.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/game.h"
#include "engine/canvas/scroll_view.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "events/api/BattlePassMessages.h"
#include "events/api/LeaderboardMessages.h"
#include "events/battlepass/BattlePassService.h"
#include "events/ui/battlepass/BattlePassMarks.h"
#include "events/ui/battlepass/BattlePassProgressBar.h"
#include "events/ui/battlepass/BattlePassTierList.h"
#include "shop/api/ShopMessages.h"
#include "ui/tweening/TweenAnimator.h"

CONTENT(BattlePassSequences, list, bar, inputShield, meteor, premiumUnlockUnlockPfx, levelUpPfx, levelUpPfxEventIcon,
        lockAnimator, rewardsUnlockedTween, premiumUnlockedTweenIn, premiumUnlockedTweenOut, ftueScroll, meteorFlight,
        levelUpMeteorFlight, levelUpBar, levelUpBarNoLevel, lockDelay, tickSfxCooldown)

void BattlePassSequences::PlayFirstSeenAnim() { Play(&BattlePassSequences::FirstSeen); }
void BattlePassSequences::PlayPremiumUnlockAnim() { Play(&BattlePassSequences::PremiumUnlock); }

void BattlePassSequences::PlayPointsGained(double previous) {
    _countedPoints = previous;
    Play(&BattlePassSequences::PointsGained);
}

void BattlePassSequences::Play(Task<> (BattlePassSequences::*sequence)()) {
    Stop();
    _sequence = PlayAndTidy((this->*sequence)());
}

Task<> BattlePassSequences::PlayAndTidy(Task<> sequence) {
    co_await sequence;
    Tidy();
}

void BattlePassSequences::Stop() {
    _sequence = {};
    Tidy();
}

void BattlePassSequences::Tidy() {
    _isPlayingScrollAnim = false;
    inputShield->setActive(false);
    meteor->setActive(false);
    for (const auto& banner : {rewardsUnlockedTween, premiumUnlockedTweenIn, premiumUnlockedTweenOut})
        banner->object().setActive(false);
    list->ShowProgress();
    list->ShowPremiumLocked();
}

// Calls `step` in each frame of the animation, with the eased progress from 0 to 1.
Task<> BattlePassSequences::Animate(Timing timing, Callback<float> step) {
    step(0);
    if (timing.delay > 0) co_await seconds(timing.delay);
    for (double passed = 0; passed < timing.seconds;) {
        co_await nextFrame();
        passed += Game::current().frameTime();
        step(passed < timing.seconds ? clamp(ease(timing.ease, float(passed / timing.seconds)), 0.f, 1.f) : 1);
    }
}

Task<> BattlePassSequences::FirstSeen() {
    inputShield->setActive(true);
    _isPlayingScrollAnim = true;
    list->ScrollTo(float(list->BonusPlace()));
    co_await Animate(ftueScroll, callback([this](float share) { list->View().setVerticalPosition(share); }));
}

// Flies the meteor along the progress line, and scrolls the list to follow it.
Task<> BattlePassSequences::FlyMeteor(float from, float to, Timing timing, Callback<int> onTierReached,
                                      Callback<float> onMoved) {
    int reached = std::max(int(std::floor(from)), -1);  // the meteor can start above the first tier
    const auto moveTo = [&](float place) {
        meteor->setLocalPosition(list->PositionOf(place));
        list->ScrollTo(place);
        onMoved(place);
        while (reached < std::min(int(std::floor(place)), list->BonusPlace())) {
            premiumUnlockUnlockPfx->object().setLocalPosition(list->PositionOf(float(++reached)));
            premiumUnlockUnlockPfx->burstAt(premiumUnlockUnlockPfx->object().position());
            onTierReached(reached);
            publish(BattlePassMeteorHit());
        }
    };
    moveTo(from);
    if (const double delay = std::exchange(timing.delay, 0); delay > 0) co_await seconds(delay);
    meteor->setActive(true);
    co_await Animate(timing, callback([&](float share) { moveTo(share < 1 ? lerp(from, to, share) : to); }));
    meteor->setActive(false);
}

Task<> BattlePassSequences::PremiumUnlock() {
    publish(LeaderboardClaimResultEvent());
    inputShield->setActive(true);
    list->ShowPremiumLocked(true);
    lockAnimator->SetLocked(true);
    premiumUnlockedTweenIn->object().setActive(true);
    co_await FlyMeteor(-1.5f, float(list->BonusPlace()), meteorFlight,
                       callback([this](int tier) { list->OpenLock(tier); }));

    rewardsUnlockedTween->object().setActive(true);
    publish(BattlePassRewardsUnlocked());
    co_await seconds(lockDelay);
    lockAnimator->BurstOpen();
    publish(UIChainOfferLockAnimatesEvent());
    list->ShowPremiumLocked(false);
    list->ScrollToLatestItem();
    co_await until([this] { return !rewardsUnlockedTween->IsAnimating(); });

    rewardsUnlockedTween->object().setActive(false);
    premiumUnlockedTweenIn->object().setActive(false);
    premiumUnlockedTweenOut->object().setActive(true);
    co_await until([this] { return !premiumUnlockedTweenOut->IsAnimating(); });
}

Task<> BattlePassSequences::PointsGained() {
    const int before = _pass->GetUnlockedTiers(_countedPoints).Steps() - 1;
    const int now = _pass->GetUnlockedTiers().Steps() - 1;
    const int lastTier = std::min(before, list->BonusPlace()), newTier = std::min(now, list->BonusPlace());
    if (lastTier != newTier)
        co_await LevelUp(lastTier, newTier);
    else
        co_await FillBarFrom(_countedPoints, before == now ? levelUpBarNoLevel : levelUpBar);
}

Task<> BattlePassSequences::LevelUp(int lastTier, int newTier) {
    const double previous = _countedPoints;
    const auto follow = [this, previous](float place) {
        const BattlePassThemeSettings& theme = _pass->Theme();
        const int tier = int(place);
        const float points = lerp(float(theme.GetTierRequiredPoints(tier)),
                                  float(theme.GetTierRequiredPoints(tier + 1)), place - float(tier));
        CountTo(std::max<double>(points, previous));
    };
    co_await FlyMeteor(float(lastTier), float(newTier), levelUpMeteorFlight, {}, callback(follow));
    if (_pass->BattlePassCurrency() > _countedPoints) co_await FillBarFrom(_countedPoints, levelUpBarNoLevel);
}

Task<> BattlePassSequences::FillBarFrom(double points, Timing timing) {
    const double goal = _pass->BattlePassCurrency();
    co_await Animate(timing,
                     callback([this, points, goal](float share) { CountTo(points + (goal - points) * share); }));
}

// Shows `points` on the progress bar and in the list. Plays an effect when they reach a new tier or bonus stage.
void BattlePassSequences::CountTo(double points) {
    const BattlePassThemeSettings& theme = _pass->Theme();
    const double before = std::exchange(_countedPoints, points);
    if (points != before) PlayProgressTickSfx();
    if (theme.GetUnlockedTiers(points).Steps() > theme.GetUnlockedTiers(before).Steps()) BurstLevelUp();
    bar->Show(theme, points, _pass->SaveData().IsPremium);
    list->ShowProgress(theme.PlaceOf(points));
}

void BattlePassSequences::BurstLevelUp() {
    levelUpPfxEventIcon->settings.sprite = _pass->Theme().EventIcon;
    levelUpPfx->play();
}

void BattlePassSequences::PlayProgressTickSfx() {
    const double now = Game::current().realTime();
    if (now < _nextTick) return;
    _nextTick = now + tickSfxCooldown;
    publish(BattlePassProgressUpdateBlip());
}
