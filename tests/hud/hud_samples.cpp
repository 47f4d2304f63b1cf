#include "core/save/SaveAttemptedEvent.h"
#include "hud/api/HudPanelIds.h"
#include "hud/hud_player.h"
#include "support/gallery.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/buttons/SideButton.h"

namespace {
const GallerySample hudAtFirst({.panel = TollmarkPanelIds::HUD, .state = "Beginning"});

void makeRich(Driver& game) {
    for (const CurrencyTypes currency : {CurrencyTypes::Gold, CurrencyTypes::Elixir, CurrencyTypes::Syrup})
        game.grant(currency, 888'888);
    game.grant(CurrencyTypes::Gem, 28'888);
}
const GallerySample hudOfTheRich({.panel = TollmarkPanelIds::HUD, .state = "Rich", .show = makeRich, .after = 2});

Player playerWithSideButtons() {
    Player player = playerWithTabs(5);
    player.content = threeSideButtons();
    return player;
}
void dressSideButtons(Driver& game) {
    const auto button = [&](const char* name) { return game.find(TollmarkPanelIds::HUD, name).get<SideButton>(); };
    button("Buttons/Gift")->Badge().ShowNotificationBadgeAsCTA();
    button("Buttons/Ticket")->Badge().ShowNotificationBadgeAsInfo("3");
    button("Buttons/Cake")->SetLocked(true, 7);
}
const GallerySample hudWithAll({.panel = TollmarkPanelIds::HUD,
                                .state = "SideButtons",
                                .player = playerWithSideButtons(),
                                .show = dressSideButtons});
const GallerySample hudWithoutSaves({.panel = TollmarkPanelIds::HUD,
                                     .state = "NothingIsSaved",
                                     .player = playerWithTabs(6),
                                     .show = [](Driver&) { publish(SaveAttemptedEvent{.HasReachedTheDisk = false}); }});
const GallerySample hudOnATab({.panel = TollmarkPanelIds::HUD,
                               .state = "Tab",
                               .player = playerWithTabs(6),
                               .show = [](Driver& game) { game.tap(TollmarkPanelIds::HUD, "Tabs/Cards"); }});

// Taps a locked button at the edge of the screen. A note next to it then says in which quarry it unlocks.
GallerySample lockNote(const char* state, Player player, const char* locked) {
    return GallerySample({.panel = TollmarkPanelIds::HUD,
                          .state = state,
                          .player = std::move(player),
                          .show = [locked](Driver& game) { game.tap(TollmarkPanelIds::HUD, locked); },
                          .after = 0.5});
}
const GallerySample lockNotes[] = {lockNote("LockedFirstTab", playerWithTabs(1), "Tabs/Shop"),
                                   lockNote("LockedLastTab", playerWithTabs(1), "Tabs/Event"),
                                   lockNote("LockedSideButton", playerWithTabs(1), "Buttons/Wheel/Locked")};
}  // namespace
