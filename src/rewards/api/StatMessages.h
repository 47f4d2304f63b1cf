#pragma once
#include <string>

// These messages are sent when the player's cards or the level's stats may have changed.
struct StatsUpdatedEvent {};       // the effects of treat boxes or checkpoints have changed
struct CardsUpdatedEvent {};       // copies or levels of cards may have changed
struct CardStatesUpdatedEvent {};  // the set of owned cards may have changed
struct CardUpdatedEvent {
    std::string CardID;
};
struct CardUpgradedEvent {
    std::string CardID;
    int OldLevel = 0, NewLevel = 0;
};
