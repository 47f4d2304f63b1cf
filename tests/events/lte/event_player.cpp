#include "events/lte/event_player.h"
#include "core/config/ActiveCampaign.h"

#include "app/api/AppPanelIds.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/ActiveLTEData.h"
#include "events/api/EventsPanelIds.h"
#include "hud/api/HudPanelIds.h"
#include "presentation/input/GameStateService.h"

using namespace TollmarkPanelIds;

static const WayOut forcedExit(POPUP_LTE_FORCEEXIT, [](Driver& game) {
    game.tap(POPUP_LTE_FORCEEXIT, "Go");
    waitForCampaign(game, false);
});

void openEventTab(Driver& game) {
    // Retry if a Wumble's ability popup opens during the tap, because the tab then does not respond.
    for (int tries = 0; tries < 3; ++tries) {
        game.backToLevel();
        // Marks the player as busy, which holds back most unsolicited popups.
        const auto busy = game.service<GameStateService>().GetInteractionStateHolder();
        game.tap(HUD, "Tabs/Event");
        game.wait(0.5);
        if (game.service<GameStateService>().CurrentGameState() == GameStateTypes::LTE) return;
    }
}

void waitForCampaign(Driver& game, bool ofEvent) {
    game.waitUntil("the other campaign", [&] { return game.shows(SPLASH_SCREEN); });
    game.waitUntilGone(SPLASH_SCREEN);
    game.wait(0.5);
    if (game.service<ActiveCampaign>().IsEvent() != ofEvent) game.fail("The wrong campaign was loaded");
}

void enterEvent(Driver& game) {
    openEventTab(game);
    game.tap(HUD, "Preview/Start");
    waitForCampaign(game, true);
}

void leaveEvent(Driver& game) {
    openEventTab(game);
    game.tap(HUD, "Exit/Leave");
    waitForCampaign(game, false);
}

void skipTo(Driver& game, DateTime date) {
    game.pause(date - game.now());
    game.wait(1);
}

void finishEvent(Driver& game, int flags, int trophies) {
    enterEvent(game);
    game.grant(CurrencyTypes::Flag, flags);
    game.grant(CurrencyTypes::Trophy, trophies);
    game.restart(game.service<LTEService>().GetActiveLTESaveData()->EndDate - game.now() + TimeSpan::FromMinutes(1));
    game.backToLevel();
}
