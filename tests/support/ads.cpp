#include "support/ads.h"

#include "ads/api/AdMessages.h"
#include "outside/ads/AdScreen.h"
#include "outside/ads/LocalAdMediation.h"
#include "support/driver.h"

static AdScreen& waitForFilm(Driver& game) {
    const auto& mediation = game.service<LocalAdMediation>();
    game.waitUntil("a film runs", [&] { return mediation.Screen() != nullptr; }, 1);
    return *mediation.Screen();
}

static void waitUntilFilmHasGone(Driver& game) {
    game.waitUntil("the film has gone", [&] { return !game.service<LocalAdMediation>().Screen(); });
    for (int i = 0; i < 3; ++i) game.frame();  // until the game has reacted
}

void watchAd(Driver& game) {
    waitForFilm(game);
    waitUntilFilmHasGone(game);
}

void closeAdEarly(Driver& game) {
    game.tap(*waitForFilm(game).object().child("Close"));
    waitUntilFilmHasGone(game);
}

void removeAds(Driver&) { publish(SetRemoveAdsStateEvent{.removeAdsState = true}); }
