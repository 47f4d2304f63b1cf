#include "ui/SplashScreen.h"

#include "core/time/GameStateMessages.h"

CONTENT(SplashScreen, _loadingBar)

float SplashScreen::LoadingProgress() { return clamp(float(CurrentLoadingStep) / LastLoadingStep, 0.f, 1.f); }

void SplashScreen::OnEnable() { publish(UpdateGameStateEvent{.GameState = GameStateTypes::SplashScreen}); }

// The steps are of very different length, and the worker runs all the same.
void SplashScreen::Update() {
    const float shown = _loadingBar->value(), share = std::min(1.f, float(Game::current().realFrameTime()) * 8);
    _loadingBar->setSilently(shown + (LoadingProgress() - shown) * share);
}
