#pragma once
#include <string>

// The player has taken what they earned in an event that is over.
struct LTERewardsClaimedEvent {
    std::string LTEID;
    int FlagsCollected = 0;
    int LeaderboardPlacmeent = 0;
};
