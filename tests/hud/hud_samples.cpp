#include "support/gallery.h"

namespace {
const GallerySample hudAtFirst({.panel = TollmarkPanelIds::HUD, .state = "Beginning"});

void makeRich(Driver& game) {
    for (const CurrencyTypes currency : {CurrencyTypes::Gold, CurrencyTypes::Elixir, CurrencyTypes::Syrup})
        game.grant(currency, 888'888);
    game.grant(CurrencyTypes::Gem, 28'888);
}
const GallerySample hudOfTheRich({.panel = TollmarkPanelIds::HUD, .state = "Rich", .show = makeRich, .after = 2});
}  // namespace
