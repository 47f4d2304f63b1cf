#pragma once
#include "hud/api/HudPanelIds.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/cards/CardService.h"
#include "support/driver.h"

inline CardInstance& cardOf(const Driver& game, std::string_view id) {
    return *game.service<CardService>().GetCardInstance(id);
}

inline void giveCards(std::string id, int copies) { publish(GrantCardsEvent{.AllCardsToGrant = {{id, copies}}}); }

// Grants enough copies and currency for the card's next upgrade.
inline void makeUpgradable(Driver& game, const std::string& id) {
    const CardInstance& card = cardOf(game, id);
    giveCards(id, card.GetNextUpgradeCostCards() + 1);
    game.grant(card.CurrencyToUpgrade(), card.GetNextUpgradeCostCurrency());
}

inline void openTabOf(Driver& game, const std::string& name) {
    game.tap(TollmarkPanelIds::HUD, "Tabs/" + name);
    game.wait(2);  // until all tiles of the tab have appeared
}
