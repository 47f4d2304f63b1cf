#pragma once
#include <string>

// Something that the level reckons with has changed.
struct StatsUpdatedEvent {};  // by treat boxes or checkpoints
struct CardsUpdatedEvent {};
struct CardUpgradedEvent {
    std::string CardID;
    int OldLevel = 0, NewLevel = 0;
};
