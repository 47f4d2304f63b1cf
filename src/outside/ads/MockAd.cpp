#include "outside/ads/MockAd.h"

#include "engine/scene/prefab.h"

CONTENT(MockBannerAd)
CONTENT(TimedMockAd, _timerDuration)

void MockAd::CloseAd() {
    object().setActive(false);
    OnAdClosed();
}

void TimedMockAd::OnAdOpened() {
    MockAd::OnAdOpened();
    _secondsRemaining = _timerDuration;
}

void TimedMockAd::Update() {
    if (TimerElapsed()) return;
    _secondsRemaining -= float(Game::current().realFrameTime());
    if (TimerElapsed()) OnTimerElapsed();
}
