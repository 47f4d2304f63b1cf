#pragma once
#include <string>

// Something that the level reckons with has changed.
struct StatsUpdatedEvent {};       // by treat boxes or checkpoints
struct CardsUpdatedEvent {};       // copies or levels
struct CardStatesUpdatedEvent {};  // which cards the player owns
struct CardUpdatedEvent {
    std::string CardID;
};
struct CardUpgradedEvent {
    std::string CardID;
    int OldLevel = 0, NewLevel = 0;
};
