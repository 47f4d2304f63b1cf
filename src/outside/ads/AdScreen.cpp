#include "outside/ads/AdScreen.h"

#include <cmath>
#include <utility>

#include "engine/animation/motions.h"
#include "engine/canvas/back_key.h"
#include "engine/canvas/group.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"

CONTENT(AdScreen, BASE(TimedMockAd), _films, _stage, _done, _ring, _seconds, _group, _lingerSeconds, _fadeSeconds,
        ACTION(UI_Close), ACTION(UI_Click))

void AdScreen::Awake() { on(object().get<BackKeyCatcher>()->onPressed, &AdScreen::UI_Close); }

void AdScreen::Play(int number) {
    if (!_films.empty()) spawn(_films[size_t(number) % _films.size()], *_scope, _stage.get());
    OpenAd();
}

void AdScreen::Update() {
    TimedMockAd::Update();
    _ring->setAmount(1 - std::max(SecondsRemaining(), 0.f) / TimerDuration());
    const int seconds = int(std::ceil(SecondsRemaining()));
    if (seconds != std::exchange(_shownSeconds, seconds)) _seconds->setText(seconds > 0 ? std::to_string(seconds) : "");
}

void AdScreen::OnTimerElapsed() {
    _done->setActive(true);
    OnWatched();
    run(Leave());
}

Task<> AdScreen::Leave() {
    co_await realSeconds(_lingerSeconds);
    co_await endOf(
        tween(*this, {_fadeSeconds}, 1.f, 0.f, [this](float alpha) { _group->setAlpha(alpha); }).inRealTime());
    if (IsOpen()) CloseAd();
}
