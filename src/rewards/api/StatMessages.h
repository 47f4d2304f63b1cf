#pragma once
#include <string>

// Each of these says that something has changed on which the numbers of the level depend.
struct StatsUpdatedEvent {};       // the effects of treat boxes or checkpoints have changed
struct CardsUpdatedEvent {};       // copies or levels of cards may have changed
struct CardStatesUpdatedEvent {};  // the cards that the player owns may have changed
struct CardUpdatedEvent {
    std::string CardID;
};
struct CardUpgradedEvent {
    std::string CardID;
    int OldLevel = 0, NewLevel = 0;
};
