#pragma once
#include <string>

#include "core/types/EventTypes.h"

struct LTEStateUpdatedEvent {
    std::string lteID;
    LTEStates State{};
};
struct LTEScreenOpenEvent {  // asks for the event's tab
    bool ForceShow = false;  // else it waits until no popup is in the way
};

// The player has taken what they earned in an event that is over.
struct LTERewardsClaimedEvent {
    std::string LTEID;
    int FlagsCollected = 0;
    int LeaderboardPlacmeent = 0;
};
