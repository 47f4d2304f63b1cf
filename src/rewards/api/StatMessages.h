#pragma once
#include <string>

// These messages are sent when something changes that affects the numbers of a level.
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
